import angular from 'angular'
import { type KitOverlay, showKitOverlay } from '~/platform/kit-overlay'
import { onPageLeave } from '~/platform/pages/page-leave'
import { injectable } from '~/platform/services'
import { tellUnopened } from './tell-unopened'

export interface Popover {
  /** Opens beside the element that the event came from. A tap elsewhere closes it again. */
  show(event: Event): void
  /** Resolves once the popover has left the page. It can be shown again. */
  hide(): PromiseLike<void>
  /** Its scope belongs to whoever gave it. */
  remove(): PromiseLike<void>
}

interface PopoverOptions {
  scope: angular.IScope
}

/** Popovers whose content is a template of the legacy layer. */
export interface PopoverService {
  fromTemplate(markup: string, options: PopoverOptions): Popover
  fromTemplateUrl(url: string, options: PopoverOptions): PromiseLike<Popover>
}

/** A popover is called what the button says that it opens from. */
function nameOf({ target }: Event) {
  const opener = target instanceof Element && target.closest<HTMLElement>('button, [role=button]')
  return opener ? opener.ariaLabel || opener.title || opener.textContent.trim() : undefined
}

export const kitPopovers = injectable(
  ['$compile', '$q', '$templateRequest', '$transitions', '$toast'],
  ($compile, $q, $templateRequest, $transitions, $toast): PopoverService => {
    const fromTemplate = (markup: string, { scope }: PopoverOptions): Popover => {
      const content = document.createElement('div')
      content.innerHTML = markup
      $compile(content)(scope)
      let shown: KitOverlay | undefined
      const forget = () => {
        shown = undefined
      }
      const hide = () => {
        const closed = shown?.close()
        forget()
        return $q.resolve(closed)
      }
      const stopWatchingPage = onPageLeave($transitions, hide)
      return {
        show(event) {
          if (shown) return
          scope.$applyAsync()
          // The kit's element opens only once, so the content moves to a new one each time.
          shown = showKitOverlay(
            'ion-popover',
            { event },
            { content, label: nameOf(event), onLeave: forget },
          )
          shown.opened.catch(forget)
          tellUnopened($toast, shown)
        },
        hide,
        remove() {
          stopWatchingPage()
          return hide().then(() => {
            angular.element(content).remove()
          })
        },
      }
    }
    return {
      fromTemplate,
      fromTemplateUrl: (url, options) =>
        $templateRequest(url).then((markup) => fromTemplate(markup, options)),
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    $popover: PopoverService
  }
}
