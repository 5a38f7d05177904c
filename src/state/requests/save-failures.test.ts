/*
 * Takes tellLeftFailure through the ways in which its message can close, with toast and popup
 * mocked. told() counts messages shown, questions asked and calls of onEnd, in that order; close()
 * queues an answer to the question and then closes the latest message.
 */
import { expect, it, vi } from 'vitest'
import type { ToastService } from '~/core-utilities/toast'
import { injectQuestion } from '~/state/modals/unsaved-entries'
import { tellLeftFailure } from './save-failures'

const $translate = { text: String }
const show = vi.fn()
const services: object = { $popup: { show }, $translate }
injectQuestion({ get: (name: string) => Reflect.get(services, name) } as never)

it('holds what was entered until its member takes it up again or agrees to lose it', async () => {
  const showMessageSync = vi.fn<ToastService['showMessageSync']>()
  const retry = vi.fn(async () => {})
  const onEnd = vi.fn()
  const told = () => [showMessageSync, show, onEnd].map(({ mock }) => mock.calls.length)
  const options = () => showMessageSync.mock.lastCall?.[3]
  const close = async (isAgreed: boolean, reason?: unknown) => {
    show.mockResolvedValueOnce(isAgreed)
    await options()?.toastOptions?.onClose?.(reason)
  }
  const tell = () =>
    tellLeftFailure({ $toast: { showMessageSync }, $translate } as never, { retry, onEnd })

  tell()
  // All messages are cleared away.
  await close(false)
  expect(told()).toEqual([2, 0, 0])
  // Without a reason no question was asked, so the answer queued by close is still there and would
  // be given to the next question.
  show.mockReset()
  await close(false, true)
  expect(told()).toEqual([3, 1, 0])
  await close(true, true)
  expect(told()).toEqual([3, 2, 1])

  tell()
  retry.mockRejectedValueOnce('The way there was refused')
  options()?.action?.handler()
  // The options are read before the rejection is handled, so this closes the message whose retry
  // is under way. It asks nothing; the fifth message comes from the failed retry.
  await close(true, true)
  expect(told()).toEqual([5, 2, 1])
  options()?.action?.handler()
  await close(true, true)
  expect(told()).toEqual([5, 2, 2])
})
