import { useLayoutEffect, useRef } from 'react'

/** What was last drawn with, for what happens after the drawing. */
export function useLatest<Value>(value: Value) {
  const latest = useRef(value)
  useLayoutEffect(() => {
    latest.current = value
  })
  return latest
}
