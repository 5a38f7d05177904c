import { type ComponentType, createElement, useContext, useLayoutEffect, useState } from 'react'
import { BehaviorSubject, combineLatest, filter, type Observable, Subject } from 'rxjs'
import { PresenceContext } from '~/platform/pages/page-presence'

/** The streams of a component's own life: both complete when it goes away. */
export interface LifeCycleStreams<Props> {
  componentDidMount$: Observable<Props>
  componentWillUnmount$: Observable<Props>
}

export type StreamedComponent<Props, Fed> = (props$: Observable<Props>) => Observable<Fed>

/**
 * The latest value of a stream that is made from a component's properties; null before the first.
 * The description runs once for each instance; its subscriptions live from mount to unmount. While
 * the component's page is hidden nothing is drawn; it comes back with the latest value.
 */
export function useStreamedProps<Props, Fed>(
  props: Props,
  describe: (streams: LifeCycleStreams<Props>) => StreamedComponent<Props, Fed>,
) {
  const [streams] = useState(() => {
    const props$ = new BehaviorSubject(props)
    const didMount$ = new Subject<Props>()
    const willUnmount$ = new Subject<Props>()
    const fed$ = describe({
      componentDidMount$: didMount$.asObservable(),
      componentWillUnmount$: willUnmount$.asObservable(),
    })(props$.asObservable())
    return { props$, didMount$, willUnmount$, fed$ }
  })
  const [fed, setFed] = useState<Fed | null>(null)
  const { isOnScreen$ } = useContext(PresenceContext)

  useLayoutEffect(() => {
    const { props$, didMount$, willUnmount$, fed$ } = streams
    const subscription = combineLatest([isOnScreen$, fed$])
      .pipe(filter(([isOnScreen]) => isOnScreen))
      .subscribe(([, next]) => setFed(() => next))
    didMount$.next(props$.value)
    return () => {
      willUnmount$.next(props$.value)
      subscription.unsubscribe()
      for (const stream$ of [didMount$, willUnmount$, props$]) stream$.complete()
    }
  }, [streams, isOnScreen$])

  useLayoutEffect(() => {
    if (streams.props$.value !== props) streams.props$.next(props)
  }, [streams, props])

  return fed
}

/** Feeds a face by a stream of properties, without the store. */
export const streamed =
  <Props extends object, Fed extends object>(propStream: StreamedComponent<Props, Fed>) =>
  (View: ComponentType<Fed>) => {
    const Component = (props: Props) => {
      const fed = useStreamedProps(props, () => propStream)
      return fed && createElement(View, fed)
    }
    Component.displayName = `streamed(${View.displayName ?? View.name})`
    return Component
  }
