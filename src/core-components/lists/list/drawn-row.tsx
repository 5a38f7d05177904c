import { Fragment, type FragmentInstance, memo, type ReactNode, useCallback } from 'react'
import { PartBoundary } from '~/core-components/page/broken-part'

declare module 'react' {
  // The renderer has it, and its types forgot it.
  interface FragmentInstance {
    compareDocumentPosition(other: Node): number
  }
}

/** The rows of a list that are drawn, by their keys. */
export type DrawnRows = Map<string, FragmentInstance>

interface DrawnRowProps {
  id: string
  /** Learns what the row draws. */
  rows: DrawnRows
  children: ReactNode
}

export const DrawnRow = memo(function DrawnRow({ id, rows, children }: DrawnRowProps) {
  const hold = useCallback(
    (row: FragmentInstance | null) => {
      if (!row) return
      rows.set(id, row)
      return () => {
        if (rows.get(id) === row) rows.delete(id)
      }
    },
    [id, rows],
  )
  return (
    <Fragment ref={hold}>
      {/* One record that cannot be drawn does not take the list with it. */}
      <PartBoundary>{children}</PartBoundary>
    </Fragment>
  )
})

/** What a row takes of the page; nothing when it draws nothing. */
export function getPlace(row?: FragmentInstance) {
  const sides = row?.getClientRects() ?? []
  if (!sides.length) return
  return {
    top: Math.min(...sides.map(({ top }) => top)),
    bottom: Math.max(...sides.map(({ bottom }) => bottom)),
  }
}
