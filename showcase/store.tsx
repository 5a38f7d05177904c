import type { ReactNode } from 'react'
import { legacy_createStore as createStore } from 'redux'
import { StoreProvider } from '~/state/components/fuse'
import { buildState$, type StoreService } from '~/state/store/store-service'

const ROUTER = { currentState: { name: 'app.tasks' } }
const store = createStore((state: object = { router: ROUTER }) => state)
const service = { ...store, state$: buildState$(store) } as unknown as StoreService

/** For pieces that ask the store where the app is: they find themselves on the page "app.tasks". */
export const WithStore = ({ children }: { children: ReactNode }) => (
  <StoreProvider store={service}>{children}</StoreProvider>
)
