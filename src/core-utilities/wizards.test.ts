/*
 * Plays restarts of the app by making several managers over one store: a new manager has lost its
 * fields but finds the stored record. The fake wizard logs its calls and takes its resume points
 * from `points`, which a test can change between steps. The dispatched navigation then shows where
 * the flow goes on.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { stateGo } from '~/platform/router-store'
import { storageProvider } from './storage'
import { type ResumePoint, type Wizard, WizardManagerService } from './wizards'

let points: Record<string, ResumePoint | undefined>
let log: string[]
const dispatch = vi.fn()

const wizard: Wizard = {
  start(manager) {
    log.push('start')
    manager.$$update({ accessCode: 'c1' })
  },
  resume: () => log.push('resume'),
  getResumePoint: (name) => points[name],
  performAction: (name) => log.push(name),
}
const $injector = {
  get(name: string) {
    if (name !== 'Invite') throw new Error(`Unknown provider: ${name}`)
    return wizard
  },
}

/**
 * It outlives each manager within a test, and is replaced before the next test so that no wizard
 * is left in progress.
 */
let device = storageProvider.createStore(null)
const startApp = () => new WizardManagerService($injector as never, dispatch, device)

beforeEach(() => {
  device = storageProvider.createStore(null)
  points = { start: { name: 'login' }, sign: { name: 'sign', params: { id: 1 } } }
  log = []
  dispatch.mockClear()
})

it('goes on after a restart where it was', () => {
  const manager = startApp()
  manager.start('Invite')
  manager.performAction('sign')
  expect(() => manager.start('Invite')).toThrow('while one is progress!')

  const next = startApp()
  // The record alone is not enough: only `start` and `resume` set the wizard that performs
  // actions.
  expect(() => next.performAction('sign')).toThrow('This is no wizard in progress!')
  next.resume()
  expect(next.$$getState('accessCode')).toBe('c1')
  // The point of 'sign' has replaced the 'login' one that was recorded at the start.
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(stateGo('sign', { id: 1 }))
  expect(log).toEqual(['start', 'sign', 'resume'])

  next.destroy()
  expect(startApp().inWizard()).toBe(false)
  expect(() => next.resume()).toThrow('but none is in progress!')
})

it('asks again for the first point once the wizard has begun', () => {
  points = {}
  // The manager asks for a point before it calls `start` and gets none; this one appears only
  // during that call, so the second request records it.
  vi.spyOn(wizard, 'start').mockImplementationOnce(() => {
    points = { start: { name: 'login' } }
  })
  startApp().start('Invite')
  startApp().resume()
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(stateGo('login'))
})

it('begins nothing under a wrong name, and forgets what has no point to go on from', () => {
  // The lookup fails before anything is written, so the store still holds no wizard.
  expect(() => startApp().start('Invit')).toThrow('Unknown provider')
  expect(startApp().inWizard()).toBe(false)
  points = {}
  startApp().start('Invite')
  // A record without a resume point makes `resume` destroy it instead of navigating.
  startApp().resume()
  expect(dispatch).not.toHaveBeenCalled()
  expect(startApp().inWizard()).toBe(false)
})
