/*
 * Exercises FormUtils as the injector builds it, with the real forms module behind it. The cases
 * follow a field from its defaults through the checks of the field and of its options, and then
 * follow answers between stored text, milliseconds and Date objects. The answer cases also pin
 * down when the given list is changed and when it is copied.
 */
import { describe, expect, it } from 'vitest'
import { buildTestInjector } from '~/domain/entities/test-injector'
import type { FieldError } from '~/domain/validation/field-error'
import type { AnswerEntry } from './fields/answer'
import { screens } from './screens'

const utils = buildTestInjector({ modules: [screens] }).get('FormUtils')

describe('a new field', () => {
  it('is a text without a version, and shares nothing with others', () => {
    expect(utils.generateField()).toEqual({
      id: expect.any(String),
      title: '',
      description: '',
      type: 'text_short',
      options: { required: false, isNumber: false },
    })
    // Changes what one call returned, so that the next lines fail if the generators hand out a
    // shared object or list.
    utils.generateOptions('list').items?.push({ id: 0, label: 'One' })
    utils.generateOptionsConstraints('scale').step = undefined
    expect(utils.generateOptions('list').items).toEqual([])
    expect(Object.keys(utils.generateOptions('scale'))).toContain('step')
    expect(utils.generateOptions('poem' as 'list')).toEqual({})
  })
})

describe('the check of a field', () => {
  // Each row changes a new field, whose empty title is itself an error: that is why the first row
  // finds '#/title' and the others set a title. The limits are inclusive, so 200 characters pass
  // and 201 don't.
  it.each<[object, string[]]>([
    [{}, ['#/title']],
    [{ title: 'a'.repeat(200), description: undefined }, []],
    [{ title: 'a'.repeat(201) }, ['#/title']],
    [{ title: 'a', description: 'b'.repeat(1001) }, ['#/description']],
    [{ title: 'a', type: 'poem' }, ['#/type']],
    [{ title: 'a', options: { required: false, step: 0 } }, []],
    [{ title: 'a', options: { required: false, domainCollections: [{ collection: 'x' }] } }, []],
  ])('with %j finds %j', (change, paths) => {
    const errors = utils.validateField({ ...utils.generateField(), ...change })
    const found = errors === true ? [] : errors.map(({ path }) => path)
    // One place can break several rules, so paths are compared once each, and errors about the
    // field as a whole are left out.
    expect([...new Set(found)].filter((path) => path !== '#')).toEqual(paths)
  })

  it('refuses options that fit no type, and never throws', () => {
    const field = { ...utils.generateField(), title: 'a', options: { required: 'yes' } }
    expect(utils.validateField(field)).toContainEqual(
      expect.objectContaining({ keyword: 'anyOf', path: '#/options', message: expect.any(String) }),
    )
    // What is no field object at all passes this check instead of failing it.
    for (const value of [null, undefined, 5, []]) expect(utils.validateField(value)).toBe(true)
  })

  it.each([
    [undefined, 'list', 'FormFieldOptions.validation.null.message'],
    ['text', 'list', 'typeMismatch.JSON'],
    [{}, 'list', 'FormFieldOptions.required.null.message'],
    [{ defaultUnit: 'ages' }, 'duration', 'FormFieldOptions.defaultUnit.not.inlist.message'],
    [{ step: 0 }, 'scale', 'FormFieldOptions.step.invalid.min.message'],
    [{ range: 'yes' }, 'scale', 'typeMismatch.boolean'],
    [{}, 'scale', true],
  ] as const)('finds for the options %j of a %s: %s', (options, type, expected) => {
    // Options for a duration or scale are laid over the defaults, so { step: 0 } breaks one rule
    // only and {} is valid. Those of a list go in as they are, where {} lacks `required`.
    const isPartial = typeof options === 'object' && type !== 'list'
    const given = isPartial ? { ...utils.generateOptions(type), ...options } : options
    const verdict = utils.validateOptions(given, { type })
    const [error] = Array.isArray(verdict) ? (verdict as FieldError[]) : []
    expect(error?.code ?? verdict).toBe(expected)
  })
})

describe('answers', () => {
  // Only the first entry has a date to turn. The number 5 belongs to a text and must stay a
  // number, and entries without a result, or null, must survive.
  const at = (value: unknown): (AnswerEntry | null)[] => [
    { id: 'a', type: 'date', result: { value } },
    { id: 'b', type: 'text_short', result: { value: 5 } },
    { id: 'c', type: 'date', result: null },
    { id: 'd', legacy: true },
    null,
  ]

  it('have dates in memory, and milliseconds in the store and on the way there', () => {
    const stored = JSON.stringify(at(0))
    const held = utils.hydrate(stored)
    expect(held).toEqual(at(new Date(0)))
    expect(utils.serializeDates(held)).toEqual(at(0))
    // Serializing must leave the held list alone, so its dates are still Date objects afterwards.
    expect(held).toEqual(at(new Date(0)))
    expect(utils.serializeResponseFields(held)).toBe(stored)
    // A date value that can't be read as a time is kept as it was.
    expect(utils.hydrate(JSON.stringify(at('soon')))).toEqual(at('soon'))
  })

  it('are turned in a copy, unless the list is one', () => {
    const list = at(0)
    expect(utils.hydrateDates(list)).toEqual(at(new Date(0)))
    expect(list).toEqual(at(0))
    // With true as second argument the given list itself is changed and returned, so this comes
    // after the check that it was untouched.
    expect(utils.hydrateDates(list, true)).toBe(list)
    expect([utils.serialize(null), utils.hydrate(null), utils.serializeDates(null)]).toEqual([
      null,
      null,
      null,
    ])
  })
})
