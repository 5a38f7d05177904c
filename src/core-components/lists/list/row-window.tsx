import {
  type AriaRole,
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { AnimatedRows } from './animated-rows'
import { DrawnRow } from './drawn-row'
import { listRows } from './listed-rows'
import { RowFollower } from './row-follower'
import { GROUP, joinGroups, type RowRange } from './row-range'
import './row-window.css'

/** So many rows cost less than leaving some of them out. */
const SHORT_LIST = 5 * GROUP

/** Of the rows that nobody sees yet, so many are drawn in one step while somebody types a filter. */
const STEP = 4

/** Rows that push down what comes after them: until they have gone no height is true. */
const LEAVING = ':scope > [class*="-exiting"]'

/** What is drawn of a long list before its place on the page is known. */
const FIRST_ROWS = 2 * GROUP

/** Calls back once what is drawn now is on the screen, and in its place there. */
function afterFrame(callback: () => void) {
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(callback)
  })
  return () => cancelAnimationFrame(frame)
}

interface RowWindowProps {
  className?: string
  role?: AriaRole
  /** The list is read from its end, as a chat is. */
  startsAtEnd?: boolean
  /** Rows enter and leave with an animation; this is the first part of the names of its classes. */
  transitionName?: string
  children?: ReactNode
}

/**
 * Holds the rows of a list. Of a long list only those on the screen and around it are drawn, and those
 * in which something is begun. Empty room stands for the others, so that a list of thousands scrolls and
 * filters as a short one does.
 */
export function RowWindow({
  className,
  role,
  startsAtEnd = false,
  transitionName,
  children,
}: RowWindowProps) {
  const { rows, keys } = useMemo(() => listRows(children), [children])
  const count = rows.length
  const isLong = count > SHORT_LIST
  const holder = useRef<HTMLDivElement>(null)
  const [follower] = useState(() => new RowFollower(startsAtEnd))
  const [firstRows] = useState(isLong ? FIRST_ROWS : SHORT_LIST)
  const [followed, setFollowed] = useState<RowRange>()
  const seen = followed ?? (startsAtEnd ? [count - firstRows, count] : [0, firstRows])
  const wanted = isLong
    ? joinGroups([seen, ...follower.getKept(keys, seen)], count)
    : [[0, count] as const]
  // Whoever types a filter waits for the rows on the screen alone.
  const [ahead, setAhead] = useState({ keys, count: Number.POSITIVE_INFINITY })
  const countAhead = ahead.keys === keys ? ahead.count : 0
  const drawn = startsAtEnd ? wanted : follower.getUrgent(keys, wanted, countAhead)

  /** Whole groups, unless they are those that are followed already. */
  const findNew = (range: RowRange) => {
    const [next] = joinGroups([range], count)
    return next && (next[0] !== followed?.[0] || next[1] !== followed[1]) ? next : null
  }
  // A page in the background has no height.
  const findHolder = () => (holder.current?.offsetHeight ? holder.current : null)
  const follow = useEffectEvent(() => {
    const rowsHolder = findHolder()
    if (!rowsHolder || rowsHolder.querySelector(LEAVING)) return
    const next = findNew(follower.follow(rowsHolder, keys, drawn))
    if (next) setFollowed(next)
  })
  // While rows only move, none is measured until others take their place.
  const move = useEffectEvent(() => {
    const rowsHolder = findHolder()
    if (rowsHolder && findNew(follower.look(rowsHolder, keys))) follow()
  })

  // A list that starts at its end is only brought there after this.
  useLayoutEffect(() => {
    if (isLong && !startsAtEnd) follow()
  }, [isLong, startsAtEnd])

  // Any drawing may bring other rows or other heights.
  useEffect(() => {
    if (!isLong) return
    let stop = afterFrame(function look() {
      if (holder.current?.querySelector(LEAVING)) stop = afterFrame(look)
      else follow()
    })
    return () => stop()
  })

  const isWhole = drawn === wanted
  useEffect(
    () => (isWhole ? undefined : afterFrame(() => setAhead({ keys, count: countAhead + STEP }))),
    [isWhole, keys, countAhead],
  )

  useEffect(() => {
    const rowsHolder = holder.current
    if (!isLong || !rowsHolder) return
    const onMove = () => move()
    // Whatever scrolls around the list, it moves on the screen.
    document.addEventListener('scroll', onMove, { capture: true, passive: true })
    window.addEventListener('resize', onMove)
    // What was folded away comes back without any drawing, and the page may have scrolled meanwhile.
    let isShown = true
    const observer = new ResizeObserver(() => {
      const wasShown = isShown
      isShown = rowsHolder.offsetHeight > 0
      if (isShown && !wasShown) onMove()
    })
    observer.observe(rowsHolder)
    return () => {
      observer.disconnect()
      document.removeEventListener('scroll', onMove, { capture: true })
      window.removeEventListener('resize', onMove)
    }
  }, [isLong])

  const pieces: ReactElement<{ className?: string }>[] = []
  const addRoom = (from: number, to: number) => {
    if (from === to) return
    const height = follower.heights.getRoom(keys, [from, to])
    // No row moves in the page when others come in before it: it would lose the keyboard.
    pieces.push(<div key={`before ${keys[to]}`} className="RowWindow__room" style={{ height }} />)
  }
  let end = 0
  for (const [from, to] of drawn) {
    addRoom(end, from)
    for (let index = from; index < to; index += 1) {
      const key = keys[index] as string
      pieces.push(
        <DrawnRow key={key} id={key} rows={follower.rows}>
          {rows[index]}
        </DrawnRow>,
      )
    }
    end = to
  }
  addRoom(end, count)

  return (
    // biome-ignore lint/a11y: it only takes note of what happens in its rows
    <div
      className={className}
      role={role}
      ref={holder}
      onFocus={() => holder.current && follower.begun.find(holder.current)}
      onInput={({ target }) => follower.begun.noteEdit(target as Element)}
    >
      {transitionName ? <AnimatedRows name={transitionName} keys={keys} rows={pieces} /> : pieces}
    </div>
  )
}
