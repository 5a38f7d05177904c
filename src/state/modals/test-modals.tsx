import { act } from 'react'
import { vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import type { ReduxAction } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { buildTestStore } from '~/state/epics/test-store'
import { ModalManager } from './modal-manager'

export const logger = { error: vi.fn(), warn: vi.fn() } as unknown as Logger

/** For tests: does something, lets time pass and draws what came of it. */
export const settle = (action: () => unknown, duration = 0) =>
  act(async () => {
    action()
    await vi.advanceTimersByTimeAsync(duration)
  })

export const pass = (duration = 0) => settle(() => {}, duration)

/** For tests: a store with a modal manager, so that showing a slice puts its dialog on the page. */
export async function buildModalStore<State>(
  reducer: (state: State | undefined, action: ReduxAction) => State,
  epics: readonly Epic[],
  services: object = {},
) {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  const dependencies: { modalManager?: ModalManager } = { ...services }
  const store = buildTestStore(reducer, epics, dependencies)
  await settle(() => {
    dependencies.modalManager = new ModalManager({}, store as never)
  })
  return {
    ...store,
    modalManager: dependencies.modalManager as ModalManager,
    /** Dispatches, and waits until an opened dialog takes part. */
    async show(action: ReduxAction) {
      await settle(() => store.dispatch(action))
      await pass(50)
    },
  }
}

export const page = () => document.body.textContent

const send = (target: Element | null, event: Event) => settle(() => target?.dispatchEvent(event))

export const press = (key: string) =>
  send(document.activeElement, new KeyboardEvent('keydown', { key, bubbles: true }))

export const point = (type: 'click' | 'pointerdown', selector: string) =>
  send(document.querySelector(selector), new MouseEvent(type, { bubbles: true }))

export const click = (selector: string) => point('click', selector)
