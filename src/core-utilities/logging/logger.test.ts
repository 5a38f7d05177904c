/*
 * Drives the loggers through their public calls and looks at both ends: the mocked console, and a
 * target attached to the shared `errorSink`, which fills `records`. The sink is a singleton, so it
 * is attached once for all tests, and `records` is emptied in place because the target keeps
 * pushing into that same array.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { errorSink } from './error-sink'
import type { LogRecord } from './log-record'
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

// None of these calls passes a text, so `buildRecord` falls back on a `message`: that of the error
// where there is one, otherwise that of the fields themselves.
it.each([
  ['an error alone', () => logger.error(new Error('refused'))],
  ['a record with an error', () => logger.error({ err: new Error('refused') } as never)],
  ['an answer of the server', () => logger.error({ code: 'busy', message: 'refused' } as never)],
])('takes the words of %s', (_form, log) => {
  log()
  expect(records[0]?.msg).toBe('refused')
})

it('finds the place of the call', () => {
  globalLogger.error('lost')
  expect(records[0]?.src).toContain('logger.test.ts')
})

it('never fails its caller, whatever it is given', () => {
  const log = globalLogger.error.bind(globalLogger) as (...call: unknown[]) => void
  // Reading `err` throws while the record is being built, so this call ends in the logger's catch
  // block and adds nothing to `records`: seven calls, six records.
  const unreadable = {
    get err() {
      throw new Error('unreadable')
    },
  }
  // A field named like one of the record's own, such as `time` or `name`, moves the caller's
  // fields into `data`, which keeps the real `time` and `level` intact. A first argument that is
  // no record counts as text, so `[undefined, 'text']` gives "undefined text".
  const calls = [
    [null],
    [],
    [undefined, 'text'],
    [{ time: '12:30', level: 'high' }],
    [{ n: 1n }, 'big'],
    [{ err: new Error('refused'), name: 'Roof' }],
  ]
  for (const call of [...calls, [unreadable]]) log(...call)
  expect(records.map(({ msg, data }) => [msg, data])).toEqual([
    ['null', undefined],
    ['', undefined],
    ['undefined text', undefined],
    ['', { time: '12:30', level: 'high' }],
    ['big', undefined],
    ['refused', { name: 'Roof' }],
  ])
  expect(records.every(({ time, level }) => time instanceof Date && level === 50)).toBe(true)
})

it.each([
  ['refused: Bearer abc.def', 'refused: [hidden]'],
  ['/roof.jpg?X-Signature=1a2b&part=2', '/roof.jpg?X-Signature=[hidden]&part=2'],
])('shows no secret of the text "%s"', (text, shown) => {
  logger.warn(text)
  expect(JSON.stringify(vi.mocked(console.warn).mock.lastCall)).toContain(shown)
})

it('reports what nobody caught, but no late resizing', () => {
  dispatchEvent(new ErrorEvent('error', { message: 'ResizeObserver loop completed with x' }))
  // The given text becomes `msg`, so `message` stays a plain field beside `file` and `line`.
  dispatchEvent(new ErrorEvent('error', { message: 'x is null', filename: 'a.js', lineno: 12 }))
  expect(records).toHaveLength(1)
  expect(records[0]).toMatchObject({
    childName: 'global',
    msg: 'An uncaught error occurred',
    file: 'a.js',
    line: 12,
    message: 'x is null',
  })
})
