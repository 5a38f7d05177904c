/*
 * Checks which errors a value earns under a constraint, going through the same entry point that
 * other code uses. The first group runs a table of values against the built-in rules and looks at
 * one error in full; the second covers the forms in which a custom validator may answer. Most
 * cases compare shortened error codes, in order.
 */
import { describe, expect, it, vi } from 'vitest'
import type { Constraint } from '~/domain/entities'
import { SERVER_TIMESTAMP } from '~/platform/realtime-database'
import { domainValidation } from './domain-validation'

const { FieldError, validateConstraint } = domainValidation

/**
 * Cuts the place and the ending off each code, so `Task.size.blank.message` becomes `blank`. The
 * `g` flag is needed to remove both ends; type mismatches carry neither and stay whole.
 */
const rulesBroken = (value: unknown, constraint: Constraint) =>
  validateConstraint(value, constraint, [], 'Task', 'size').map(({ code }) =>
    code.replace(/^Task\.size\.|\.message$/g, ''),
  )

const day = (date: number) => new Date(2026, 0, date)

describe('a value', () => {
  // Each list of broken rules is complete. A value of the wrong type still goes on to the value
  // rules, so the NaN row also shows that `max` adds no second error. The link with null members
  // is an object, yet counts as missing.
  it.each<[value: unknown, constraint: Constraint, broken: string[]]>([
    [null, { type: 'string' }, ['null']],
    [undefined, { type: 'string', nullable: true }, []],
    ['', { type: 'string' }, ['blank']],
    ['   ', { type: 'string' }, ['blank']],
    ['', { type: 'string', nullable: true }, []],
    ['', { type: 'string', blank: false, nullable: true, size: [2, 4] }, ['blank']],
    ['abcde', { type: 'string', size: [2, 4] }, ['invalid.size']],
    [5, { type: 'string' }, ['typeMismatch.string']],
    ['c', { type: 'string', inList: ['a', 'b'] }, ['not.inlist']],
    ['a', { type: 'string', notEqual: 'a' }, ['not.equal']],
    ['a.b@mail.example.com', { type: 'email' }, []],
    ['"a b"@[10.0.0.1]', { type: 'email' }, []],
    ['a@example', { type: 'email' }, ['invalid.email']],
    ['a@example.c', { type: 'email' }, ['invalid.email']],
    ['a..b@example.com', { type: 'email' }, ['invalid.email']],
    [5, { type: 'number', max: 5 }, []],
    [6, { type: 'number', max: 5, size: [0, 2] }, ['invalid.max']],
    [-1, { type: 'number', min: 0 }, ['invalid.min']],
    [3, { type: 'number', range: [4, 5] }, ['invalid.range']],
    [Number.NaN, { type: 'number', max: 5 }, ['typeMismatch.number']],
    [new Date('never'), { type: 'Date' }, ['typeMismatch.Date']],
    [day(2), { type: 'Date', max: day(1) }, ['invalid.max']],
    [day(1), { type: 'Date', min: day(1), max: day(1) }, []],
    [SERVER_TIMESTAMP, { type: 'Date', max: day(1) }, []],
    [1, { type: 'Date' }, ['typeMismatch.Date']],
    [{}, { type: 'JSON' }, ['blank']],
    [{}, { type: 'JSON', blank: true }, []],
    ['text', { type: 'GeoJSON' }, ['typeMismatch.GeoJSON']],
    [{ id: null, collection: null }, { type: 'Domain' }, ['null']],
    [{ id: 'a', collection: 'tasks' }, { type: 'DomainLink' }, []],
    [undefined, { type: 'DomainLink', domainClass: 'TaskDomain', simpleLink: true }, ['null']],
  ])('%j under %j breaks %j', (value, constraint, broken) => {
    expect(rulesBroken(value, constraint)).toEqual(broken)
  })

  it('must have a text form where it is stored as text', () => {
    // `JSON.stringify` throws on a BigInt.
    const malformed = rulesBroken({ big: 1n }, { type: 'JSON', stringify: true })
    expect(malformed).toEqual(['json.malformed'])
  })

  it('is told with the words that its message needs', () => {
    const [error] = validateConstraint('c', { type: 'string', inList: ['a', 'b'] }, [], 'Task', 'x')
    // `toEqual` ignores the class, so a plain object can stand for the `FieldError`. The allowed
    // list reaches the message as the text `a,b`.
    expect(error).toEqual({
      field: 'x',
      code: 'Task.x.not.inlist.message',
      defaultCode: 'default.not.inlist.message',
      rejectedValue: 'c',
      arguments: { property: 'x', className: 'Task', rejectedValue: 'c', comparedValue: 'a,b' },
    })
  })
})

describe("a feature's own validator", () => {
  const own = new FieldError({
    field: 'a',
    code: 'own',
    rejectedValue: 1,
    arguments: [],
    defaultCode: 'own',
  })

  // A `FieldError`, or an array that starts with one, passes through as it is. An empty array has
  // no first error and names no code, so it counts as a failure, just like `false`.
  it.each([
    [true, []],
    [own, ['own']],
    [
      [own, own],
      ['own', 'own'],
    ],
    ['too.late', ['too.late']],
    [{ code: 'too.soon' }, ['too.soon']],
    [false, ['invalid.validator']],
    [[], ['invalid.validator']],
  ])('that says %j gives %j', (verdict, broken) => {
    expect(rulesBroken('x', { type: 'string', validator: () => verdict })).toEqual(broken)
  })

  // Null is allowed here, so no error arises either; the check returns before it reaches the
  // validator.
  it('is not asked about a missing value', () => {
    const validator = vi.fn()
    rulesBroken(null, { type: 'string', nullable: true, validator })
    expect(validator).not.toHaveBeenCalled()
  })
})
