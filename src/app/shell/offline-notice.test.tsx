/*
 * Checks what the notice says and how soon, using a store that holds only the server status and is
 * driven by ping actions. The network is switched through window events, and `pass` lets time go
 * by. The delay is a variable of the tested module, so what the shared streams do to it carries
 * over from one test to the next.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { openPage, pass, settle } from '~/core-components/test-components'
import { apiAnswer$, outage$, outageEnd$ } from '~/core-utilities/api-answers'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { pingServerError, pingServerSuccess } from '~/state/server/ping-actions'
import { serverStatus } from '~/state/server/server-status'
import { OfflineNotice } from './offline-notice'

const { draw } = openPage()

const goOnline = (isOnline: boolean) =>
  settle(() => window.dispatchEvent(new Event(isOnline ? 'online' : 'offline')))

// The first test ends with the window offline, which would otherwise reach into the next one.
afterEach(() => goOnline(true))

async function open() {
  // The state holds nothing but the server status, hence the cast. Before there is any state, the
  // inner reducer is handed undefined and begins from its own default.
  const reduce = (state: RootState | undefined, action: ReduxAction) =>
    ({
      settings: { serverStatus: serverStatus(state?.settings.serverStatus, action) },
    }) as RootState
  const store = buildTestStore(reduce, [])
  await draw(
    <StoreProvider store={store as never}>
      <OfflineNotice />
    </StoreProvider>,
  )
  return store
}

const readNotice = () => document.querySelector('.OfflineNotice')?.textContent

it('tells a lost network from a server that does not answer', async () => {
  const store = await open()
  const shows = (message: string) => vi.waitFor(() => expect(readNotice()).toBe(message))
  await settle(() => store.dispatch(pingServerError()))
  await pass(3000)
  await shows('The server could not be reached.')
  await goOnline(false)
  await pass(3000)
  await shows('You are offline')
  // A reached server empties the notice at once although the window is still offline, because that
  // is looked at before the network.
  await settle(() => store.dispatch(pingServerSuccess()))
  await shows('')
})

it.each([
  ['a ping', outageEnd$],
  ['any call, as at sign-in', apiAnswer$],
])(
  'gives a server a moment, but not after a ping in vain until %s is answered',
  async (_what, end$) => {
    // The first page may come later than that.
    outage$.next()
    const store = await open()
    const lose = () => settle(() => store.dispatch(pingServerError()))
    await lose()
    // The outage has set the delay to 0, so the message is due without any wait.
    await pass(0)
    expect(readNotice()).toBe('The server could not be reached.')
    end$.next()
    await settle(() => store.dispatch(pingServerSuccess()))
    await lose()
    // The end signal has put the delay back to 3000, so at 2900 the notice must still be empty.
    await pass(2900)
    expect(readNotice()).toBe('')
  },
)
