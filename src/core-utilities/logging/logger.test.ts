import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { errorSink, type LogRecord } from './error-sink'
import { globalLogger, makeModuleLogger } from './logger'

const records: LogRecord[] = []
const logger = makeModuleLogger('tasks')('redux')

beforeAll(() => {
  for (const level of ['info', 'warn', 'error', 'log'] as const)
    vi.spyOn(console, level).mockImplementation(() => {})
  errorSink.attach({ write: (record) => records.push(record) })
})
beforeEach(() => void records.splice(0))

it('ships errors alone, with the part of the app that wrote them', () => {
  logger.debug('too small')
  logger.warn('for the console')
  logger.error({ err: new Error('refused'), id: 't1' }, 'onSave')
  expect(records).toEqual([
    expect.objectContaining({
      name: 'app',
      childName: 'tasks/redux',
      msg: 'onSave',
      id: 't1',
      err: expect.objectContaining({ name: 'Error', message: 'refused' }),
    }),
  ])
})

it.each([
  ['an error alone', () => logger.error(new Error('refused'))],
  ['a record with an error', () => logger.error({ err: new Error('refused') } as never)],
])('takes the words of %s', (_form, log) => {
  log()
  expect(records[0]).toMatchObject({ msg: 'refused', err: { message: 'refused' } })
})

it('finds the place of an error also where the logger itself does not look', () => {
  Object.assign(globalLogger, { src: false })
  globalLogger.error('lost')
  expect(records[0]?.src).toContain('logger.test.ts')
})

it('reports what nobody caught', () => {
  dispatchEvent(new ErrorEvent('error', { message: 'x is null', filename: 'a.js', lineno: 12 }))
  expect(records[0]).toMatchObject({
    childName: 'global',
    msg: 'An uncaught error occurred',
    file: 'a.js',
    line: 12,
    message: 'x is null',
  })
})
