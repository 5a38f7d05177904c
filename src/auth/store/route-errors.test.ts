/*
 * Follows links to a task that cannot be found and checks the message that onStateChangeError
 * shows: with canRetry it stays open and its button leads back to the task, without it there is no
 * button.
 */
import { expect, it, vi } from 'vitest'
import { projectTasksStates } from '~/app/navigation/state-names'
import { stateChangeError, stateChangeSuccess, stateGo } from '~/platform/router-store'
import { buildTestStore } from '~/state/epics/test-store'
import { RouterStateError } from '~/state/items/state-load-error'
import { onStateChangeError } from './route-errors'

it.each([
  ['is led back by a message that stays, where a dead line hid it', true],
  ['only reads it, where it has gone', false],
])('whoever follows a link to a task %s', async (_what, canRetry) => {
  const showI18nMessage = vi.fn().mockResolvedValue('toast-1')
  const store = buildTestStore(
    () => ({ auth: { data: {} }, router: { currentState: { name: '' } } }),
    [onStateChangeError],
    { $toast: { showI18nMessage }, $translate: { text: (key: string) => key } },
  )
  const err = { code: RouterStateError.NO_DATA, messageId: 'state.no.task.message', canRetry }
  const name = projectTasksStates.tasks
  const follow = (taskId: string) =>
    store.dispatch(stateChangeError({ err, toState: { name }, toParams: { taskId } } as never))
  follow('t1')
  const [{ action, toastOptions }] = showI18nMessage.mock.lastCall ?? [{}]
  expect(toastOptions?.autoClose).toBe(canRetry ? false : undefined)
  // Without a retry there is no action to call, and the last action in the store is then the way
  // out.
  action?.handler()
  const way = stateGo(name, { taskId: 't1' })
  expect(store.actions.at(-1)).toEqual(canRetry ? way : expect.not.objectContaining(way))
  if (!canRetry) return
  // The epic notes the toast's id only once showI18nMessage has resolved; without this turn the
  // next message would find nothing to replace.
  await Promise.resolve()
  // Messages are matched by the whole way back, parameters included: t1 again replaces 'toast-1',
  // while t2 is another way and replaces nothing.
  for (const [taskId, replaces] of [
    ['t1', 'toast-1'],
    ['t2', undefined],
  ] as const) {
    store.dispatch(stateChangeSuccess({} as never))
    follow(taskId)
    expect(showI18nMessage.mock.lastCall?.[0].toastOptions.replaces).toBe(replaces)
  }
})
