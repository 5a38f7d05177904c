import { type ComponentType, createContext, createElement, type ReactNode, useContext } from 'react'
import { from, type Observable } from 'rxjs'
import { PresenceContext } from '~/platform/pages/page-presence'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import { StatesOnPage } from './states-on-page'
import { type LifeCycleStreams, type StreamedComponent, useStreamedProps } from './streamed'

export type { LifeCycleStreams }

type FuseStore = Pick<StoreService, 'state$' | 'dispatch' | 'getState' | 'subscribe'>

/** How to compute the properties of a component from the store and the container's own properties. */
export type PropStream<Props, Supplied, Extra extends unknown[] = []> = (
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
  ...extra: Extra
) => StreamedComponent<Props, Supplied>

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

/** The one store, for components that cannot be supplied by a stream alone. */
export function useStoreContext() {
  const store = useContext(StoreContext)
  if (!store)
    throw new Error(
      'fuse() error: the store is missing from the component context. Was it provided by a StoreProvider?',
    )
  return store
}

/**
 * Wraps a component so that it is supplied by a stream of properties. The description runs once for
 * each instance; its subscriptions live from mount to unmount. Nothing renders before the first value.
 */
export const fuseLifeCycle =
  <Props extends object, Supplied extends object>(
    propStream$: PropStream<Props, Supplied, [LifeCycleStreams<Props>]>,
  ) =>
  (View: ComponentType<Supplied>) => {
    const Container = (props: Props) => {
      const { state$, dispatch } = useStoreContext()
      const page = useContext(PresenceContext)
      const supplied = useStreamedProps(props, (streams) =>
        propStream$(new StatesOnPage(state$, page), dispatch, streams),
      )
      return supplied && createElement(View, supplied)
    }
    Container.displayName = `fuse(${View.displayName ?? View.name})`
    return Container
  }

export const fuse = <Props extends object, Supplied extends object>(
  propStream$: PropStream<Props, Supplied>,
) => fuseLifeCycle<Props, Supplied>((state$, dispatch) => propStream$(state$, dispatch))

export default fuse
