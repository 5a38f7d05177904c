/*
 * Keeps the result of one media query in state and draws the wrapped component anew when it
 * changes.
 */
import { type ComponentType, useEffect, useState } from 'react'
import type { Wrapped } from './injected'

interface Matches {
  mediaQuery: boolean
}

/** Tells a component whether a media query matches. */
export function MatchMediaHOC<Props extends object>(
  WrappedComponent: ComponentType<Props>,
  mediaQuery: string,
  defaultMatches = false,
) {
  return function MediaMatched(props: Wrapped<Props, Matches>) {
    const [matches, setMatches] = useState(defaultMatches)
    useEffect(() => {
      // Where there is no `matchMedia`, the default stands.
      const query = window.matchMedia?.(mediaQuery)
      if (!query) return
      const update = () => setMatches(query.matches)
      // Replaces the default right after mounting, since `change` does not tell the present state.
      update()
      query.addEventListener('change', update)
      return () => query.removeEventListener('change', update)
    }, [])
    // Comes after the spread, so it covers an owner's `mediaQuery`.
    return <WrappedComponent {...({ ...props, mediaQuery: matches } as unknown as Props)} />
  }
}
