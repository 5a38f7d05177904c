import { Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import type { EpicDependencies, EpicStore } from '~/state/epics/epic'
import type { DeleteErrorPayload } from '~/state/feature'
import { buildDeleteErrorEpic } from './on-delete-error'

const projectError = makeActionCreator<DeleteErrorPayload>('projects/DELETE_ITEM_ERROR')
const taskError = makeActionCreator<DeleteErrorPayload>('tasks/DELETE_ITEM_ERROR')

const NOT_PERMITTED = 'delete.permission.denied.message'
const LOCKED = 'failure.locked.message'
const UNEXPECTED = 'server.default.error.message'

const run = (showI18nMessage: (toast: object) => Promise<unknown>) => {
  const action$ = new Subject<ReduxAction>()
  const answers: ReduxAction[] = []
  const dependencies = { $toast: { showI18nMessage } } as unknown as EpicDependencies
  buildDeleteErrorEpic(() => [projectError, taskError])(
    action$,
    {} as EpicStore,
    dependencies,
  ).subscribe((action) => answers.push(action))
  return { action$, answers }
}

// The rows fix which source wins. A `statusCode` of 401 beats a `status` of 500, a `statusCode` of
// 0 gives way to `status`, and a code in the response beats both. A missing or empty label becomes
// "this".
it.each([
  [{ err: { status: 401 }, label: 'Roof' }, NOT_PERMITTED, 'Roof'],
  [{ err: { statusCode: 401, status: 500 } }, NOT_PERMITTED, 'this'],
  [{ err: { statusCode: 0, status: 401 }, label: '' }, NOT_PERMITTED, 'this'],
  [{ err: { status: 401, response: { code: LOCKED } }, label: 'Roof' }, LOCKED, 'Roof'],
  [{ err: { status: 0 } }, 'default.error.offline.message', 'this'],
  [{}, UNEXPECTED, 'this'],
])('answers %j with a toast', (payload, messageId, label) => {
  const show = vi.fn(async () => 1)
  run(show).action$.next(projectError(payload))
  expect(show).toHaveBeenCalledWith({ messageId, messageParams: { label }, type: 'error' })
})

it('shows every failure, also after a toast that could not be shown', async () => {
  const show = vi.fn().mockRejectedValueOnce(new Error('no toast')).mockResolvedValue(1)
  const { action$, answers } = run(show)
  action$.next(projectError({}))
  action$.next(taskError({}))
  // Lets the first toast's rejection reach the epic, so the third call proves that the stream
  // outlived it.
  await Promise.resolve()
  action$.next(taskError({}))
  expect(show).toHaveBeenCalledTimes(3)
  expect(answers).toEqual([])
})
