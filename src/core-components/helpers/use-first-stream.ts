import { useEffect, useState } from 'react'
import { identity, type MonoTypeOperatorFunction, type Observable } from 'rxjs'
import { useLatest } from './use-latest'

/** Hears the first stream that a component is given, and no later one, for as long as it lives. */
export function useFirstStream(
  stream$: Observable<unknown> | undefined,
  onSignal: () => void,
  operator: MonoTypeOperatorFunction<unknown> = identity,
) {
  const [first$, setFirst$] = useState(stream$)
  if (stream$ && !first$) setFirst$(stream$)
  const latest = useLatest(onSignal)
  useEffect(() => {
    const hearing = first$?.pipe(operator).subscribe(() => latest.current())
    return () => hearing?.unsubscribe()
  }, [first$, operator, latest])
}
