/*
 * Shows lists in their various states, fed from one array of 5,000 rows made when the module
 * loads. The specimens take slices of that array and pass them through renderRow, so they differ
 * in mode, scrolling and animation and not in how a row looks. PagedList grows its slice at the
 * end, AnimatedList changes a short list at the front, and Chat moves both ends of a window.
 * Timers of 800 ms stand in for a server.
 */
import { useState } from 'react'
import { ViewMode } from '~/core-components/enums'
import { List, listAnimation, RowWindow } from '~/core-components/lists/list'
import { Row } from '~/core-components/lists/rows'
import { MeasuredChatView } from '~/core-components/page/scroll-pane'
import { LoadMoreComponent, StatusOverlayComponent } from '~/core-components/page/status-overlay'
import type { Section } from '../section'

const NAMES = ['Harbour bridge', 'Pump station', 'Mast north of the old quarry road', 'Roof']

/**
 * Names repeat every four rows and the number keeps them apart: index 5 gives id row-5 and the
 * name Pump station 6. The note is the long one where index % 7 is 0, so at indexes 0, 7, 14 and
 * so on, which mixes rows with much and little text.
 */
const ROWS = Array.from({ length: 5000 }, (_, index) => ({
  id: `row-${index}`,
  name: `${NAMES[index % NAMES.length]} ${index + 1}`,
  note: index % 7 ? 'Open' : 'Waits for the approval of two people, and for dry weather',
}))

/**
 * Sets the key itself, so it can be handed straight to map; the index that map also passes is
 * ignored.
 */
const renderRow = ({ id, name, note }: (typeof ROWS)[number]) => (
  <Row key={id} name={name} line={note} />
)

const PagedList = () => {
  const [count, setCount] = useState(3)
  const [mode, setMode] = useState<ViewMode>(ViewMode.SUCCESS)
  const load = () => {
    // Does nothing while a page is under way or once the list is long enough. The count goes 3, 6,
    // 9 and so on; 60 still passes the test, so loading ends at 63 rows.
    if (mode === ViewMode.LOADING_MORE || count > 60) return
    setMode(ViewMode.LOADING_MORE)
    // The callback uses the count of the render that started it. Two calls from the same render
    // would therefore both set the same number, for example 6, and add one page between them. The
    // mode goes back to SUCCESS together with the new count, which lets the next load through.
    setTimeout(() => {
      setCount(count + 3)
      setMode(ViewMode.SUCCESS)
    }, 800)
  }
  return (
    <List mode={mode} useScroll onLoadMore={load}>
      {ROWS.slice(0, count).map(renderRow)}
    </List>
  )
}

/**
 * Both buttons work at the front of the list and set a new array, because React skips the update
 * when it is given the same array again. Removing from an empty list just gives another empty one.
 */
const AnimatedList = () => {
  const [rows, setRows] = useState(ROWS.slice(0, 3))
  return (
    <>
      <div className="Showcase__row">
        <button
          type="button"
          className="button button-small"
          onClick={() => setRows([ROWS[rows.length] as (typeof ROWS)[number], ...rows])}
        >
          Add a row
        </button>
        <button
          type="button"
          className="button button-small"
          onClick={() => setRows(rows.slice(1))}
        >
          Remove one
        </button>
      </div>
      <List mode={ViewMode.SUCCESS} useAnimation className="ListSpecimen__short">
        {rows.map(renderRow)}
      </List>
    </>
  )
}

/**
 * Shows ROWS from oldest up to, but not including, newest: 4,000 rows at first. Loading lowers the
 * start by 10, so the first load makes it 490 to 4500, or 4,010 rows. The button raises the end by
 * 1.
 */
const Chat = () => {
  const [{ oldest, newest, isLoading }, setState] = useState({
    oldest: 500,
    newest: 4500,
    isLoading: false,
  })
  // The pane's callback tests isLoading before it calls this, so a load that has been rendered as
  // running is not started again.
  const load = async () => {
    setState((state) => ({ ...state, isLoading: true }))
    await new Promise((done) => setTimeout(done, 800))
    // Updates from the current state, not from the values seen when loading began. A row may have
    // arrived during the wait, and writing back the old object would drop it.
    setState((state) => ({ ...state, oldest: state.oldest - 10, isLoading: false }))
  }
  return (
    <>
      <div className="ListSpecimen">
        <MeasuredChatView
          flipped
          scrollLoadThreshold={50}
          usePropLoading
          isInfiniteLoading={isLoading}
          onInfiniteLoad={() => isLoading || load()}
          loadingSpinnerDelegate={<LoadMoreComponent mode={ViewMode.LOADING_MORE} />}
        >
          <RowWindow startsAtEnd transitionName={listAnimation.name}>
            {ROWS.slice(oldest, newest).map(renderRow)}
          </RowWindow>
        </MeasuredChatView>
      </div>
      <button
        type="button"
        className="button button-small"
        onClick={() => setState((state) => ({ ...state, newest: state.newest + 1 }))}
      >
        A new one arrives
      </button>
    </>
  )
}

export const section: Section = {
  name: 'Lists',
  group: 'Components',
  // ENONET appears both without rows and with eight of them, since a failed first page and a
  // failed further page are different cases for List. The style is cast to object because React's
  // style type does not accept custom properties such as --cell.
  render: () => (
    <>
      <h3 className="Showcase__caption">5,000 rows</h3>
      <div className="ListSpecimen">
        <List mode={ViewMode.SUCCESS} useScroll>
          {ROWS.map(renderRow)}
        </List>
      </div>
      <h3 className="Showcase__caption">
        Pages that load until the list is full, then by scrolling
      </h3>
      <div className="ListSpecimen">
        <PagedList />
      </div>
      <h3 className="Showcase__caption">Each status, without rows</h3>
      <div className="Showcase__grid" style={{ '--cell': '220px' } as object}>
        {[ViewMode.LOADING, ViewMode.NO_DATA, ViewMode.ENONET, ViewMode.EOTHER].map((mode) => (
          <div key={mode} className="ListSpecimen ListSpecimen_low">
            <List mode={mode} useScroll />
          </div>
        ))}
        <div className="ListSpecimen ListSpecimen_low">
          <StatusOverlayComponent mode={ViewMode.SUCCESS} showSuccess successLabel="All sent" />
        </div>
        <div className="ListSpecimen ListSpecimen_low">
          <StatusOverlayComponent mode={ViewMode.ENONET} showRetry />
        </div>
        <div className="ListSpecimen ListSpecimen_low">
          <StatusOverlayComponent
            mode={ViewMode.NO_DATA}
            noDataHint="projects.assets.none.message"
            noDataStep={
              <button type="button" className="button">
                Manage Assets
              </button>
            }
          />
        </div>
      </div>
      <h3 className="Showcase__caption">A further page that failed</h3>
      <div className="ListSpecimen">
        <List mode={ViewMode.ENONET} useScroll>
          {ROWS.slice(0, 8).map(renderRow)}
        </List>
      </div>
      <h3 className="Showcase__caption">A pane that starts at its bottom</h3>
      <Chat />
      <h3 className="Showcase__caption">Rows that enter and leave</h3>
      <AnimatedList />
    </>
  ),
}
