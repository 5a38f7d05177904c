import { controlsOf, isUsable } from '~/platform/controls'
import { focusPage } from './page-focus'

/** No field: it would bring up a phone's keyboard. */
const NEIGHBOURS = 'a[href], button, [role=button], [role=link]'

/** In ms: a dialog that goes, or a page that comes, sees to the focus by itself. */
const PATIENCE = 100

const isAfter = (place: Node, control: Element) => {
  const position = place.compareDocumentPosition(control)
  return Boolean(position & Node.DOCUMENT_POSITION_FOLLOWING)
}

/** Where something was: after a sibling, or else at the beginning of its parent. */
type Place = Pick<MutationRecord, 'target' | 'previousSibling'>

/** The control that follows a place in its list, its dialog or its page, or else the last before it. */
function findNeighbour({ target, previousSibling }: Place) {
  const place = previousSibling?.isConnected ? previousSibling : target
  const isNext = (control: Element) =>
    isAfter(place, control) && !previousSibling?.contains(control)
  for (let host = target as Element; host !== document.body; host = host.parentElement as Element) {
    const controls = controlsOf(host, NEIGHBOURS)
    if (controls.length) return controls.find(isNext) ?? controls.at(-1)
    if (!host.parentElement || host.matches('.ion-page, [role=dialog]')) return
  }
}

/** What fades out is inert by then, and stands behind what has taken its place. */
function placeOf(control: Element, parent: Element): Place {
  const fading = control.closest('[inert]')?.parentElement
  return fading
    ? { target: fading, previousSibling: null }
    : { target: parent, previousSibling: control }
}

const findPage = () =>
  [...document.querySelectorAll<HTMLElement>('.ion-page:not(.ion-page-hidden)')]
    .filter(isUsable)
    .at(-1)

/**
 * What has the keyboard may go: a row that is deleted, a button that has done its work, a list that is
 * sorted anew. The keyboard then goes on there, and not at the top of the page.
 */
export function keepFocus() {
  let latest: HTMLElement | undefined
  const isLost = () => document.activeElement === document.body
  const goOn = (from: HTMLElement, place: Place) =>
    setTimeout(() => {
      if (!isLost()) return
      const next = isUsable(from) ? from : findNeighbour(place)
      const page = findPage()
      if (next) next.focus({ preventScroll: true })
      else if (page) focusPage(page)
    }, PATIENCE)

  document.addEventListener('focusin', ({ target }) => {
    latest = target instanceof HTMLElement ? target : undefined
  })
  document.addEventListener('focusout', ({ target }) =>
    // Later, since removing an element takes the focus from it first.
    setTimeout(() => {
      if (!latest || latest !== target || !isLost()) return
      // The user has left it for nothing in particular.
      if (isUsable(latest)) latest = undefined
      else if (latest.parentElement) goOn(latest, placeOf(latest, latest.parentElement))
    }),
  )
  new MutationObserver((changes) => {
    if (!latest || !isLost()) return
    const left = latest
    const removal = changes.find(({ removedNodes }) =>
      [...removedNodes].some((node) => node.contains(left)),
    )
    if (removal) goOn(left, removal)
  }).observe(document.body, { childList: true, subtree: true })
}
