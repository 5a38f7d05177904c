import { type ComponentType, createElement, useContext, useLayoutEffect, useState } from 'react'
import { BehaviorSubject, combineLatest, filter, type Observable, Subject } from 'rxjs'
import { type PagePresence, PresenceContext } from '~/platform/pages/page-presence'

/** The streams of a component's own life: both complete when it goes away. */
export interface LifeCycleStreams<Props> {
  componentDidMount$: Observable<Props>
  componentWillUnmount$: Observable<Props>
}

export type StreamedComponent<Props, Supplied> = (props$: Observable<Props>) => Observable<Supplied>

/**
 * The latest value of a stream that is made from a component's properties; null before the first.
 * The description runs once for each instance; its subscriptions live from mount to unmount. While
 * the component's page is hidden nothing is drawn; it comes back with the latest value.
 */
export function useStreamedProps<Props, Supplied>(
  props: Props,
  describe: (streams: LifeCycleStreams<Props>) => StreamedComponent<Props, Supplied>,
  page?: PagePresence,
) {
  const [streams] = useState(() => {
    const props$ = new BehaviorSubject(props)
    const didMount$ = new Subject<Props>()
    const willUnmount$ = new Subject<Props>()
    const supplied$ = describe({
      componentDidMount$: didMount$.asObservable(),
      componentWillUnmount$: willUnmount$.asObservable(),
    })(props$.asObservable())
    return { props$, didMount$, willUnmount$, supplied$ }
  })
  const [supplied, setSupplied] = useState<Supplied | null>(null)
  const around = useContext(PresenceContext)
  const { isOnScreen$ } = page ?? around

  useLayoutEffect(() => {
    const { props$, didMount$, willUnmount$, supplied$ } = streams
    const subscription = combineLatest([isOnScreen$, supplied$])
      .pipe(filter(([isOnScreen]) => isOnScreen))
      .subscribe(([, next]) => setSupplied(() => next))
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

  return supplied
}

/**
 * Supplies a face by a stream of properties, without the store. Given `NO_PAGE`, it is drawn also while its page
 * is hidden.
 */
export const streamed =
  <Props extends object, Supplied extends object>(propStream: StreamedComponent<Props, Supplied>) =>
  (View: ComponentType<Supplied>, page?: PagePresence) => {
    const Component = (props: Props) => {
      const supplied = useStreamedProps(props, () => propStream, page)
      return supplied && createElement(View, supplied)
    }
    Component.displayName = `streamed(${View.displayName ?? View.name})`
    return Component
  }
