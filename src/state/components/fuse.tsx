import {
  type ComponentType,
  createContext,
  createElement,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useState,
} from 'react'
import { BehaviorSubject, from, type Observable, Subject } from 'rxjs'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'

type FuseStore = Pick<StoreService, 'state$' | 'dispatch'>

/** The streams of a component's own life: both complete when it goes away. */
export interface LifeCycleStreams<Props> {
  componentDidMount$: Observable<Props>
  componentWillUnmount$: Observable<Props>
}

/** How to compute the properties of a component from the store and the container's own properties. */
export type PropStream<Props, Fed, Extra extends unknown[] = []> = (
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
  ...extra: Extra
) => (props$: Observable<Props>) => Observable<Fed>

const StoreContext = createContext<FuseStore | null>(null)

export const contextTypes = {
  store({ store }: { store?: unknown }): Error | undefined {
    try {
      from(store as Observable<unknown>)
    } catch {
      return new Error('fuse() error: context.store must implement observable')
    }
  },
}

export const StoreProvider = ({ store, children }: { store: FuseStore; children?: ReactNode }) => {
  const error = contextTypes.store({ store })
  if (error) throw error
  return <StoreContext value={store}>{children}</StoreContext>
}

/** The one store, for components that cannot be fed by a stream alone. */
export function useStoreContext() {
  const store = useContext(StoreContext)
  if (!store)
    throw new Error(
      'fuse() error: the store is missing from the component context. Was it provided by a StoreProvider?',
    )
  return store
}

/**
 * Wraps a component so that it is fed by a stream of properties. The description runs once for each
 * instance; its subscriptions live from mount to unmount. Nothing renders before the first value.
 */
export const fuseLifeCycle =
  <Props extends object, Fed extends object>(
    propStream$: PropStream<Props, Fed, [LifeCycleStreams<Props>]>,
  ) =>
  (StreamedComponent: ComponentType<Fed>) => {
    const Container = (props: Props) => {
      const store = useStoreContext()
      const [streams] = useState(() => {
        const props$ = new BehaviorSubject(props)
        const didMount$ = new Subject<Props>()
        const willUnmount$ = new Subject<Props>()
        const fed$ = propStream$(store.state$, store.dispatch, {
          componentDidMount$: didMount$.asObservable(),
          componentWillUnmount$: willUnmount$.asObservable(),
        })(props$.asObservable())
        return { props$, didMount$, willUnmount$, fed$ }
      })
      const [fed, setFed] = useState<Fed | null>(null)

      useLayoutEffect(() => {
        const { props$, didMount$, willUnmount$, fed$ } = streams
        const subscription = fed$.subscribe((next) => setFed(next))
        didMount$.next(props$.value)
        return () => {
          willUnmount$.next(props$.value)
          subscription.unsubscribe()
          for (const stream$ of [didMount$, willUnmount$, props$]) stream$.complete()
        }
      }, [streams])

      useLayoutEffect(() => {
        if (streams.props$.value !== props) streams.props$.next(props)
      }, [streams, props])

      return fed && createElement(StreamedComponent, fed)
    }
    Container.displayName = `fuse(${StreamedComponent.displayName ?? StreamedComponent.name})`
    return Container
  }

export const fuse = <Props extends object, Fed extends object>(
  propStream$: PropStream<Props, Fed>,
) => fuseLifeCycle<Props, Fed>((state$, dispatch) => propStream$(state$, dispatch))

export default fuse
