/*
 * Checks, row by row, which record an error call of the decorated log passes on; null stands for
 * no record at all.
 */
import { expect, it, vi } from 'vitest'
import { globalLogger } from '~/core-utilities/logging/logger'
import { decorateLog } from './log-decorator'

const err = new Error('broken')

it.each([
  [[err], [{ err }]],
  [[err, 'TaskCardController'], [{ err, cause: 'TaskCardController' }]],
  [
    ['DomainValues failed', err],
    [{ err }, 'DomainValues failed'],
  ],
  [
    [{ statusCode: 404 }, 'TaskCardController'],
    [{ err: { statusCode: 404 } }, 'TaskCardController'],
  ],
  [['a text', 'another'], ['a text']],
  [['one', 'two', 'three'], null],
  [[], null],
])('logs the error call %j as %j', (fields, record) => {
  // The spy has to exist before decorateLog() binds the method, and is cleared because the rows
  // share it.
  const error = vi.spyOn(globalLogger, 'error').mockClear().mockReturnValue()
  decorateLog().error(...fields)
  expect(error.mock.calls).toEqual(record ? [record] : [])
})
