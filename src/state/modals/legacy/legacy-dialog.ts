import angular from 'angular'
import { watchNewWork } from '~/core-utilities/begun-work'
import { cancelSaves } from '~/core-utilities/cancelled-saves'
import { blockClicks } from '~/platform/dialogs/click-block'
import { holdFocus } from '~/platform/dialogs/dialog-focus'
import { endTaps } from '~/platform/dialogs/end-taps'
import { openOverlay } from '~/platform/overlay-order'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { ENTER_DELAY } from '~/state/modals/modal-wrappers'
import { guardEntries, leaveEntries } from '~/state/modals/unsaved-entries'

export interface LegacyDialogOptions {
  scope?: angular.IScope
  animation: string
  focusFirstInput: boolean
  clickOutsideToClose: boolean
  escapeToClose: boolean
}

const LEAVE_DURATION = 300

type Builders = Pick<Services, '$compile' | '$rootScope' | '$q' | '$timeout'>

const parse = (markup: string) => {
  const parsed = document.createElement('div')
  parsed.innerHTML = markup.trim()
  const [only, ...others] = parsed.children
  return only instanceof HTMLElement && !others.length ? only : parsed
}

/** Same markup as the dialogs of the component layer; the outermost element of the template is the view. */
const draw = (markup: string, animation: string) => {
  const backdrop = document.createElement('div')
  backdrop.className = 'modal-backdrop active'
  const wrapper = document.createElement('div')
  wrapper.className = 'modal-wrapper'
  const view = parse(markup)
  view.classList.add('modal', 'active', 'ng-enter', ...animation.split(' ').filter(Boolean))
  wrapper.append(view)
  backdrop.append(wrapper)
  return { backdrop, view }
}

/** One dialog of the legacy layer: a template on a scope of its own, drawn when it is shown. */
export class LegacyDialog {
  /** Given when the dialog is put on the stack. */
  $$id?: number
  readonly scope: angular.IScope
  private readonly backdrop: HTMLElement
  private readonly view: HTMLElement
  private readonly openedAt = performance.now()
  private readonly opener = document.activeElement
  private letGo: (() => void)[] = []
  private hidden?: angular.IPromise<void>
  private readonly hasNewWork = watchNewWork()

  constructor(
    markup: string,
    private readonly options: LegacyDialogOptions,
    private readonly services: Builders,
  ) {
    this.scope = options.scope?.$new() ?? services.$rootScope.$new(true)
    const { backdrop, view } = draw(markup, options.animation)
    this.backdrop = backdrop
    this.view = view
  }

  show() {
    const { $compile, $timeout } = this.services
    const { escapeToClose, focusFirstInput } = this.options
    blockClicks()
    $compile(this.backdrop)(this.scope)
    this.scope.$applyAsync()

    const overlay = openOverlay({ onDismiss: () => escapeToClose && this.leave() })
    this.letGo.push(overlay.close, guardEntries(this.hasEntries))
    this.backdrop.style.zIndex = String(overlay.zIndex)
    this.closeOnBackdrop()
    document.body.append(this.backdrop)
    $timeout(ENTER_DELAY).then(() => {
      if (!this.backdrop.isConnected) return
      this.view.classList.add('ng-enter-active')
      const { isOnTop } = overlay
      const { opener, backdrop } = this
      this.letGo.push(holdFocus(backdrop, { opener, isOnTop, focusFirstInput }))
      this.scope.$broadcast(VIEW_EVENTS.MODAL_SHOWN, this)
    })
  }

  /** For whoever gives up what was entered, also when it is on its way. */
  cancelSaves() {
    cancelSaves(this.openedAt)
  }

  /** Fades the dialog out and then tells its scope. A second call waits for the same end. */
  hide(): angular.IPromise<void> {
    this.backdrop.dataset.closing = 'true'
    endTaps(this.backdrop)
    this.hidden ??= this.services.$timeout(LEAVE_DURATION).then(() => {
      this.scope.$broadcast(VIEW_EVENTS.MODAL_HIDDEN, this)
    })
    return this.hidden
  }

  remove() {
    for (const release of this.letGo.splice(0).toReversed()) release()
    // Of an element that goes by itself, the framework would keep all that it knows of it.
    angular.element(this.backdrop).remove()
    this.scope.$destroy()
  }

  /** What is chosen in other dialogs, such as filters, is chosen again as quickly. */
  hasEntries = () =>
    (this.view.localName === 'form-dialog' || this.view.querySelector('textarea') !== null) &&
    this.hasNewWork()

  private leave() {
    leaveEntries(this.hasEntries, () => {
      this.cancelSaves()
      this.hide()
    })
  }

  private closeOnBackdrop() {
    let pressed: EventTarget | null = null
    this.backdrop.addEventListener('pointerdown', ({ target }) => {
      pressed = target
    })
    this.backdrop.addEventListener('click', ({ target }) => {
      const { clickOutsideToClose } = this.options
      // Text marked in the dialog may end beside it: that is no wish to close.
      const isTap = !pressed || pressed === target
      if (clickOutsideToClose && isTap && this.isBeside(target)) this.leave()
    })
  }

  private isBeside(target: EventTarget | null) {
    if (target === this.view) return this.view.classList.contains('transparent-modal')
    // What was tapped may have been drawn anew by now.
    return target instanceof Node && target.isConnected && !this.view.contains(target)
  }
}
