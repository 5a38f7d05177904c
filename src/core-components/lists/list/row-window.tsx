import {
  type AriaRole,
  isValidElement,
  type Key,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { PartBoundary } from '~/core-components/page/broken-part'
import { GROUP, getRowRange, getRowTops, limitRange, type RowRange } from './row-range'

/** So many rows cost less than leaving some of them out. */
const SHORT_LIST = 5 * GROUP

const FIRST_ROWS: RowRange = [0, 3 * GROUP]

/** Until a row has been drawn. */
const LIKELY_HEIGHT = 64

/** The heights of the rows that have been drawn, and a guess at the others. */
class RowHeights {
  private readonly known = new Map<Key, number>()
  private likely = LIKELY_HEIGHT

  get = (key: Key) => this.known.get(key) ?? this.likely

  measure(keys: readonly Key[], holder: HTMLElement) {
    const tops = Array.from(holder.children, (row) => row.getBoundingClientRect().top)
    const [first, last] = [tops[0], tops.at(-1)]
    if (first === undefined || last === undefined || tops.length < 2) return
    const average = (last - first) / (tops.length - 1)
    // It stays as it was first found: with each new guess the whole list would move a little.
    if (!this.known.size) this.likely = average
    // Some rows draw nothing, or two elements: then all of them count as of one height.
    const isOneToOne = tops.length === keys.length
    keys.slice(0, -1).forEach((key, index) => {
      const height = isOneToOne ? (tops[index + 1] as number) - (tops[index] as number) : average
      this.known.set(key, height)
    })
  }
}

/** One record that cannot be drawn does not take the list with it. */
const guardRow = (row: ReactNode) =>
  isValidElement(row) ? <PartBoundary key={row.key}>{row}</PartBoundary> : row

export interface RowWindowProps {
  className?: string
  role?: AriaRole
  children?: ReactNode
}

/**
 * Holds the rows of a list. Of a long list only those on the screen and around it are drawn, and empty
 * room stands for the others, so that a list of thousands scrolls and filters as a short one does.
 */
export function RowWindow({ className, role, children }: RowWindowProps) {
  const rows = useMemo(() => [children].flat(Number.POSITIVE_INFINITY) as ReactNode[], [children])
  const keys = useMemo(
    () => rows.map((row, index) => (isValidElement(row) && row.key) || index),
    [rows],
  )
  const holder = useRef<HTMLDivElement>(null)
  const [heights] = useState(() => new RowHeights())
  const [range, setRange] = useState(FIRST_ROWS)
  const isLong = rows.length > SHORT_LIST
  const [from, to] = isLong ? limitRange(range, rows.length) : [0, rows.length]
  const tops = getRowTops(isLong ? keys.map(heights.get) : [])
  const above = tops[from] ?? 0
  const below = (tops.at(-1) ?? 0) - (tops[to] ?? 0)

  const follow = useEffectEvent(() => {
    // A page in the background has no height.
    if (!holder.current?.offsetHeight) return
    const top = holder.current.getBoundingClientRect().top - above
    const next = getRowRange(tops, -top - innerHeight / 2, -top + innerHeight * 1.5)
    if (next[0] !== from || next[1] !== to) setRange(next)
  })

  // After each drawing, since any may bring other rows or other heights.
  useLayoutEffect(() => {
    if (!isLong || !holder.current) return
    heights.measure(keys.slice(from, to), holder.current)
    follow()
  })

  useEffect(() => {
    if (!isLong) return
    const onMove = () => follow()
    // Whatever scrolls around the list, it moves on the screen.
    document.addEventListener('scroll', onMove, { capture: true, passive: true })
    window.addEventListener('resize', onMove)
    return () => {
      document.removeEventListener('scroll', onMove, { capture: true })
      window.removeEventListener('resize', onMove)
    }
  }, [isLong])

  return (
    <>
      {above > 0 && <div style={{ height: above }} />}
      <div className={className} role={role} ref={holder}>
        {rows.slice(from, to).map(guardRow)}
      </div>
      {below > 0 && <div style={{ height: below }} />}
    </>
  )
}
