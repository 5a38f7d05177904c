/*
 * Runs the real module in an Angular injector whose `$log` is replaced by a recorder, then
 * compares the order and arguments of what was logged. The tests share `calls`, which is emptied
 * before each of them.
 */
import angular from 'angular'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Services } from '~/platform/services'
import { exceptionLoggerModule } from './exception-logger'

const calls: unknown[][] = []
const record =
  (name: string) =>
  (...fields: unknown[]) =>
    void calls.push([name, ...fields])
const $log = { warn: record('warn'), log: record('log'), error: record('error') }

const provideLog = ($provide: angular.auto.IProvideService) => {
  $provide.value('$log', $log)
}
provideLog.$inject = ['$provide']

/**
 * A later module overrides the services of an earlier one, so `provideLog` has to come after `ng`
 * for the recorder to win.
 */
const build = () => angular.injector(['ng', exceptionLoggerModule, provideLog as unknown as string])

beforeEach(() => {
  calls.length = 0
})

it.each([
  [[new Error('broken'), 'TaskCardController.metrics']],
  [['DomainValues: an error occurred', new Error('broken')]],
  [[new Error('broken')]],
])('reports %j by three calls of the log', (report) => {
  build().get('$exceptionHandler')(...(report as [Error, string]))
  expect(calls).toEqual([
    ['warn', 'Error server-side logging failed', report[1]],
    ['log', report[0]],
    ['error', ...report],
  ])
})

it('reports the exception also when logging it fails', () => {
  const failure = new Error('no console')
  vi.spyOn($log, 'log').mockImplementationOnce(() => {
    throw failure
  })
  build().get('$exceptionHandler')(new Error('broken'), 'cause')
  // The first `log` throws in place of recording, so it leaves no entry: warn, then from the catch
  // block a second warn and `log(failure)`, and last the original report as error.
  expect(calls.map(([name]) => name)).toEqual(['warn', 'warn', 'log', 'error'])
  expect(calls[2]).toEqual(['log', failure])
})

it('keeps debug entries of the application away from the errors', () => {
  const logger = build().get<Services['ApplicationLogger']>('ApplicationLogger')
  const failure = new Error('x')
  logger.debug('step', 1)
  logger.error('failed', failure)
  expect(calls).toEqual([
    ['log', 'step', 1],
    ['error', 'failed', failure],
  ])
})
