import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import type { ToastAction } from '~/core-utilities/toast'
import { MissingScreens } from '~/platform/pages/screens'
import { stateChangeError, stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { onMissingScreens } from './on-missing-screens'

const showI18nMessage = vi.fn<(toast: { action: ToastAction }) => void>()
const services = {
  $toast: { showI18nMessage },
  $translate: { text: (key: string) => key },
  $state: { href: (name: string) => `#/${name}` },
}
const action$ = new Subject<ReduxAction>()
const answers: ReduxAction[] = []
onMissingScreens(action$, {} as never, services as never).subscribe((it) => answers.push(it))

const fail = (fromState = { name: 'app.user-home' }) =>
  action$.next(
    stateChangeError({
      err: new MissingScreens(),
      toState: { name: 'app.settings' },
      toParams: {},
      fromState,
    } as never),
  )

beforeEach(() => vi.clearAllMocks())

it('asks again for the code of a page when the member does', async () => {
  fail()
  await vi.waitFor(() => expect(showI18nMessage).toHaveBeenCalled())
  showI18nMessage.mock.calls[0]?.[0].action.handler()
  await vi.waitFor(() => expect(answers).toEqual([stateGo('app.settings', {})]))
})
