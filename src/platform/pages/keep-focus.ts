import { controlsOf } from '~/platform/controls'
import { focusPage } from './page-focus'

/** No field: it would bring up a phone's keyboard. */
const NEIGHBOURS = 'a[href], button, [role=button], [role=link]'

/** In ms: a dialog that goes, or a page that comes, sees to the focus by itself. */
const PATIENCE = 100

const isAfter = (place: Node, control: Element) => {
  const position = place.compareDocumentPosition(control)
  return Boolean(position & Node.DOCUMENT_POSITION_FOLLOWING)
}

/** Of what was removed: the control that follows it in its list, its dialog or its page, or else the last. */
function findNeighbour({ target, previousSibling }: MutationRecord) {
  const place = previousSibling?.isConnected ? previousSibling : target
  const isNext = (control: Element) =>
    isAfter(place, control) && !previousSibling?.contains(control)
  for (let host = target as Element; host !== document.body; host = host.parentElement as Element) {
    const controls = controlsOf(host, NEIGHBOURS)
    if (controls.length) return controls.find(isNext) ?? controls.at(-1)
    if (!host.parentElement || host.matches('.ion-page, [role=dialog]')) return
  }
}

const findPage = () =>
  [...document.querySelectorAll<HTMLElement>('.ion-page:not(.ion-page-hidden)')]
    .filter((page) => page.checkVisibility?.() ?? true)
    .at(-1)

/**
 * What has the keyboard may go: a row that is deleted, a button that has done its work, a list that is
 * sorted anew. The keyboard then goes on there, and not at the top of the page.
 */
export function keepFocus() {
  let latest: HTMLElement | undefined
  const isLost = () => document.activeElement === document.body

  document.addEventListener('focusin', ({ target }) => {
    latest = target instanceof HTMLElement ? target : undefined
  })
  document.addEventListener('focusout', ({ target }) =>
    // Later, since removing an element takes the focus from it first.
    setTimeout(() => {
      if (latest === target && latest.isConnected && isLost()) latest = undefined
    }),
  )
  new MutationObserver((changes) => {
    if (!latest || !isLost()) return
    const left = latest
    const removal = changes.find(({ removedNodes }) =>
      [...removedNodes].some((node) => node.contains(left)),
    )
    if (!removal) return
    setTimeout(() => {
      if (!isLost()) return
      const next = left.isConnected ? left : findNeighbour(removal)
      const page = findPage()
      if (next) next.focus({ preventScroll: true })
      else if (page) focusPage(page)
    }, PATIENCE)
  }).observe(document.body, { childList: true, subtree: true })
}
