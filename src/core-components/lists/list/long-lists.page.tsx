/*
 * Draws one long list, chosen by the query of the address, for a browser test to scroll and
 * measure. `LongList` holds the range of ids and a divisor as its state and hands the means to
 * change both to `window`, so that a script outside React can add or filter rows. Each row carries
 * its id in `data-id`, by which the test finds it again.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { ViewMode } from '~/core-components/enums'
import { MeasuredChatView } from '~/core-components/page/scroll-pane'
import { List, listAnimation, RowWindow } from '.'

declare global {
  interface Window {
    /** Puts so many rows before all others, and so many after them. */
    addRows(above: number, below: number): void
    /** Leaves the rows whose ids so many divide. */
    filterRows(divisor: number): void
  }
}

/** A picture that takes its time: until it is there nobody knows how high it is. */
function Picture({ height }: { height: number }) {
  const [isThere, setIsThere] = useState(false)
  useEffect(() => {
    // The wait in ms equals the height in px, at most 100 + 4 * 60 = 340, so the 600 ms that the
    // test waits are enough.
    const loading = setTimeout(() => setIsThere(true), height)
    return () => clearTimeout(loading)
  }, [height])
  return <div style={{ height: isThere ? height : 0 }} />
}

/**
 * Rows put before the first have negative ids, hence `Math.abs`: -20 gives three sentences and a
 * picture of 100 px.
 */
const Message = ({ id }: { id: number }) => (
  <article data-id={id}>
    {'Anchor 7 sits loose. '.repeat(1 + (Math.abs(id) % 9))}
    {id % 4 === 0 && <Picture height={100 + (Math.abs(id) % 5) * 60} />}
  </article>
)

/**
 * The fixed height lets a test reckon places. The text of the note and the open form live in the
 * card alone, so both are lost once the card is no longer drawn.
 */
function Card({ id }: { id: number }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <article data-id={id} style={{ height: 84 }}>
      {/* What stands open in this way is the group below it. */}
      <button type="button" className="item-group-toggle" aria-expanded />
      <input aria-label={`Note ${id}`} size={6} />
      {isOpen ? (
        <form>Form {id}</form>
      ) : (
        <button type="button" onClick={() => setIsOpen(true)}>
          New {id}
        </button>
      )}
    </article>
  )
}

const CARDS = '.cards { display: grid; grid-template-columns: repeat(3, 1fr); gap: 16px }'

interface Specimen {
  count: number
  Row: typeof Card
  draw(rows: ReactNode): ReactNode
}

const specimens: Record<string, Specimen> = {
  chat: {
    count: 10_000,
    Row: Message,
    draw: (rows) => (
      <MeasuredChatView flipped usePropLoading onInfiniteLoad={() => {}}>
        <RowWindow startsAtEnd transitionName={listAnimation.name}>
          {rows}
        </RowWindow>
      </MeasuredChatView>
    ),
  },
  cards: {
    count: 5000,
    Row: Card,
    draw: (rows) => (
      <>
        <style>{CARDS}</style>
        <List mode={ViewMode.SUCCESS} useScroll transitionGroupClass="cards">
          {rows}
        </List>
      </>
    ),
  },
  search: {
    count: 600,
    Row: Card,
    // The list has no `useScroll`, so this outer element scrolls, and `findPane` has to come upon
    // it.
    draw: (rows) => (
      <div style={{ height: '100%', overflow: 'auto' }}>
        <List mode={ViewMode.SUCCESS} useAnimation>
          {rows}
        </List>
      </div>
    ),
  },
}

function LongList({ count, Row, draw }: Specimen) {
  const [[first, end], setEnds] = useState([0, count])
  const [divisor, setDivisor] = useState(1)
  useEffect(() => {
    // The end is exclusive: `addRows(20, 70)` turns [0, 10000] into [-20, 10070], whose last id is
    // 10069.
    window.addRows = (above, below) => setEnds(([from, to]) => [from - above, to + below])
    window.filterRows = setDivisor
  }, [])
  const ids = Array.from({ length: end - first }, (_, index) => first + index)
  const found = ids.filter((id) => id % divisor === 0)
  return draw(found.map((id) => <Row key={id} id={id} />))
}

const specimen = specimens[location.search.slice(1)]
createRoot(document.body.appendChild(document.createElement('main'))).render(
  <div style={{ height: 600, width: 360 }}>{specimen && <LongList {...specimen} />}</div>,
)
