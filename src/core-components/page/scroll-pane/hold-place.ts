/** Nobody sees a smaller step, and scroll positions are rounded. */
const LEAST_STEP = 1

/** Less than any row. */
const SEARCH_STEP = 24

/**
 * The first piece of the content that is seen: below the upper edge, where a spinner may stand, and
 * no piece that reaches beyond the view.
 */
function findAnchor(view: HTMLElement, content: HTMLElement) {
  const { left, top, bottom, width } = view.getBoundingClientRect()
  for (let y = top + LEAST_STEP; y < bottom; y += SEARCH_STEP) {
    const piece = document
      .elementsFromPoint(left + width / 2, y)
      .find(
        (element) =>
          content.contains(element) && element.getBoundingClientRect().height < view.clientHeight,
      )
    if (piece) return piece
  }
}

/**
 * Keeps what the user sees of a pane in its place while its content changes. At the pane's start they
 * stay at the start: the top, or the bottom of a pane that starts there.
 */
export function buildPlaceHolder(view: HTMLElement, content: HTMLElement, startsAtBottom: boolean) {
  let isAtStart = true
  let anchor: Element | undefined
  let anchorTop = 0
  /** Where the pane was put last. That is told later, as if the user had scrolled. */
  let ownPlace: number | undefined
  /** How high the pane and its content were then. */
  let ownHeights = ''
  const getHeights = () => `${view.clientHeight} ${view.scrollHeight}`
  const getTop = (element: Element) =>
    element.getBoundingClientRect().top - view.getBoundingClientRect().top

  const holdOn = () => {
    anchor = findAnchor(view, content)
    if (anchor) anchorTop = getTop(anchor)
  }
  const moveTo = (scrollTop: number) => {
    view.scrollTop = scrollTop
    ownPlace = view.scrollTop
    ownHeights = getHeights()
  }

  return {
    /** To be called whenever the pane has scrolled. */
    remember() {
      const { scrollTop, clientHeight, scrollHeight } = view
      if (scrollTop === ownPlace) return
      // A pane that grows is scrolled by the browser. What restores it follows in the same frame.
      if (isAtStart && ownPlace !== undefined && ownHeights !== getHeights()) return
      ownPlace = undefined
      const distance = startsAtBottom ? scrollHeight - clientHeight - scrollTop : scrollTop
      isAtStart = distance <= LEAST_STEP
      if (!isAtStart) holdOn()
    },
    restore() {
      if (isAtStart) moveTo(startsAtBottom ? view.scrollHeight : 0)
      else if (anchor?.isConnected) moveTo(view.scrollTop + getTop(anchor) - anchorTop)
      else holdOn()
    },
  }
}

/** Most browsers do it by themselves, but not for a pane that starts at its bottom. */
export const holdsPlaceByItself = globalThis.CSS?.supports?.('overflow-anchor', 'auto') ?? true
