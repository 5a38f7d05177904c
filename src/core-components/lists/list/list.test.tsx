/*
 * Checks what a reader of the page finds when the status overlay or a list is drawn in a given
 * mode. The tests share the page that `openPage` gives: each draws a tree with `draw`, then reads
 * the text of the body or looks for elements, and some press a button in between. Where a test
 * draws more than once, the later draw has to update the same tree, since a row can only be seen
 * to leave where it stood before.
 */
import { describe, expect, it, vi } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { click, find, openPage } from '~/core-components/test-components'
import { HiddenRowsContext } from '~/state/lists/containers/hidden-rows-context'
import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import { List, NoticePlaceContext } from '.'

const { draw } = openPage()
/**
 * Joins neighbouring elements without a space, which is why expected words run together, as in
 * "Nothing hereNo Data". It reads the whole body, so also what stands outside the drawn tree.
 */
const text = () => document.body.textContent

describe('StatusOverlayComponent', () => {
  it.each([
    [ViewMode.LOADING, { showRetry: true }, 'Loading', true],
    [ViewMode.LOADING_MORE, {}, '', false],
    [ViewMode.SUCCESS, {}, '', false],
    [ViewMode.SUCCESS, { showSuccess: true }, '', true],
    [ViewMode.NO_DATA, { noDataTitle: 'Nothing here' }, 'Nothing hereNo Data', true],
    [ViewMode.NO_DATA, { showNoDataIcon: false }, 'No Data', false],
    [ViewMode.NO_DATA, { showNoData: false }, '', false],
    [ViewMode.ENONET, { showRetry: true }, 'The server could not be reached.Retry', true],
    [ViewMode.EOTHER, {}, 'An error occurred.', true],
  ])('in "%s" with %o it says "%s"', async (mode, props, words, hasPicture) => {
    await draw(<StatusOverlayComponent mode={mode} {...props} />)
    expect(text()).toBe(words)
    expect(document.querySelectorAll('img')).toHaveLength(hasPicture ? 1 : 0)
  })

  it('offers another try', async () => {
    const onClickRetry = vi.fn()
    await draw(
      <StatusOverlayComponent mode={ViewMode.EOTHER} showRetry onClickRetry={onClickRetry} />,
    )
    await click('.StatusOverlay__retry')
    expect(onClickRetry).toHaveBeenCalledOnce()
  })
})

/**
 * Stands between a row and its name, so that a test can make one name throw while React draws it.
 */
const toText = vi.fn((name: string) => name)
const Name = ({ name }: { name: string }) => <p>{toText(name)}</p>

describe('List', () => {
  // The keys are the indexes, so a smaller count drops the last rows and keeps the others: from
  // `rows(2)` to `rows(1)` only key 1 goes.
  const rows = (count: number) => [...Array(count).keys()].map((id) => <p key={id}>row</p>)

  // Of these modes only LOADING hides the rows; without data or after a failure they stay. The
  // selector takes direct children, so an element wrapped around each row would bring the count to
  // 0.
  it.each([
    [ViewMode.LOADING, 0, false],
    [ViewMode.LOADING_MORE, 3, true],
    [ViewMode.NO_DATA, 3, false],
    [ViewMode.ENONET, 3, false],
  ])('in "%s" it draws %i of three rows', async (mode, count, isLoadingMore) => {
    await draw(
      <List mode={mode} useScroll transitionGroupClass="rows">
        {rows(3)}
      </List>,
    )
    expect(document.querySelectorAll('.rows > p')).toHaveLength(count)
    expect(Boolean(document.querySelector('.loading-more'))).toBe(isLoadingMore)
  })

  it('offers another try where its container can load again', async () => {
    const retry = vi.fn()
    await draw(
      <RetryLoadContext value={retry}>
        <List mode={ViewMode.EOTHER}>{rows(3)}</List>
      </RetryLoadContext>,
    )
    await click('.StatusOverlay_notice button')
    expect(retry).toHaveBeenCalledOnce()
  })

  it('moves no row when it fails: it says so after them, or where its page has a place for that', async () => {
    const drawIn = (place: HTMLElement | null, count = 2) =>
      draw(
        <NoticePlaceContext value={place}>
          <List mode={ViewMode.EOTHER}>{rows(count)}</List>
        </NoticePlaceContext>,
      )
    await drawIn(null)
    expect(text()).toBe('rowrowAn error occurred.')
    const bar = document.createElement('header')
    document.body.prepend(bar)
    // The bar was put first in the body, so the same words now come before the rows instead of
    // after them.
    await drawIn(bar)
    expect(bar.textContent).toBe('An error occurred.')
    expect(text()).toBe('An error occurred.rowrow')
    await drawIn(bar, 0)
    expect(bar.textContent).toBe('An error occurred.')
    bar.remove()
  })

  // With true, `List` spreads `NOTHING_FOUND` over the props it was given: the hint gives way to
  // its own, and the null step takes the Create button away.
  it.each([
    [false, 'No DataSearch...Create'],
    [true, 'No DataNothing here matches the search or the filter.'],
  ])('leads on when it is empty; with rows that a search hides: %s', async (isSearched, words) => {
    await draw(
      <HiddenRowsContext value={isSearched}>
        <List
          mode={ViewMode.NO_DATA}
          noDataHint="search.placeholder"
          noDataStep={<button type="button">Create</button>}
        />
      </HiddenRowsContext>,
    )
    expect(text()).toBe(words)
  })

  it('keeps its other rows when one cannot be drawn', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    toText.mockImplementation((name) => {
      if (name === 'Bad') throw new Error('no name')
      return name
    })
    await draw(
      <List mode={ViewMode.SUCCESS}>
        <Name key="a" name="Mast" />
        <Name key="b" name="Bad" />
      </List>,
    )
    expect(text()).toMatch(/^Mast.*An error occurredRetry$/)
    // The name has to be good again before the press, since the retry draws the same row anew.
    toText.mockImplementation((name) => name)
    await click('.BrokenPart__retry')
    expect(text()).toBe('MastBad')
  })

  it('draws of thousands of rows only those around the screen', async () => {
    await draw(<List mode={ViewMode.SUCCESS}>{rows(5000)}</List>)
    expect(document.querySelectorAll('p').length).toBeLessThan(100)
    await draw(<List mode={ViewMode.SUCCESS}>{rows(40)}</List>)
    expect(document.querySelectorAll('p')).toHaveLength(40)
  })

  it('lets a row leave with an animation', async () => {
    const show = (count: number) =>
      draw(
        <List mode={ViewMode.SUCCESS} useAnimation transitionName="slide">
          {rows(count)}
        </List>,
      )
    // Key 1 is listed in the first draw and gone in the second. `AnimatedRow` joins name and phase
    // to `slide-exiting`, a class the row carries only during its 200 ms exit, so the search has
    // to follow at once.
    await show(2)
    await show(1)
    expect(find('.slide-exiting').textContent).toBe('row')
  })
})
