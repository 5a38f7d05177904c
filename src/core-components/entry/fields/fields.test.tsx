/*
 * Drives the form field through DOM events on a drawn page, and calls the parsers directly. Most
 * tests draw a field, type into it, and then compare three things: what the input shows, which
 * messages appear, and what the owner's callbacks were told. Drawing again in the same place keeps
 * the field and its state, so repeated `edit` calls act as new properties from an owner, while
 * another `key` starts a fresh field. Messages are read through `getErrors`, which first lets time
 * pass.
 */
import { useState } from 'react'
import { Subject } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { find, openPage, pass, send, type } from '~/core-components/test-components'
import { hasBegunWork } from '~/core-utilities/begun-work'
import {
  type ChangeEvent,
  type Constraints,
  type FieldValue,
  FormField,
  type FormFieldProps,
  INPUT_TYPES,
} from '.'
import { getParser, parseCheckboxEvent, parseFloatEvent, parseNumberEvent } from './parsers'

const page = openPage()
const { draw } = page

const ofValue = (value: unknown) => ({ target: { value } })
const input = () => find('input') as HTMLInputElement
/**
 * React's `onBlur` listens to the bubbling `focusout`, so this event runs the field's `leave`
 * handler although the focus itself never moves.
 */
const leave = (target = 'input') => send(target, new FocusEvent('focusout', { bubbles: true }))
/** Messages follow at most every 300 ms. */
const getErrors = async () => {
  await pass(300)
  // Only messages with the alert role are found. A message gets that role when it first appears,
  // provided it has an id and the owner did not pass `error`, or the input has the focus.
  return Array.from(document.querySelectorAll('[role=alert]'), ({ textContent }) => textContent)
}

const spyOnOwner = () => ({
  onChange: vi.fn((_: ChangeEvent) => {}),
  onValidationChange: vi.fn((_: ChangeEvent) => {}),
})

const edit = (props: Partial<FormFieldProps>) =>
  draw(<FormField label="Name" isEditing {...props} />)

/**
 * `isDecimal` makes the field a text input, so that a comma such as the one in "1," can stand in
 * it.
 */
const DEGREES: Constraints = { nullable: true, isDecimal: true, min: -90, max: 90 }

/** Two fields that must both be empty or both hold a number. */
function Coordinates({ onCheck }: { onCheck(): void }) {
  const [pair, setPair] = useState<Partial<Record<string, FieldValue>>>({})
  // Held in state because a field hears only the first stream it is given; subjects created at
  // each drawing would go unheard.
  const [triggers] = useState({ latitude: new Subject<void>(), longitude: new Subject<void>() })
  const draw = (name: keyof typeof triggers, other: keyof typeof triggers) => (
    <FormField
      label={name}
      className={name}
      type={INPUT_TYPES.number}
      isEditing
      constraints={DEGREES}
      value={pair[name]}
      triggerValidate$={triggers[name]}
      onValidationChange={() => triggers[other].next()}
      onChange={({ target }) => {
        setPair((current) => ({ ...current, [name]: target.value }))
        // The signal only marks the other field's check as due. That check runs after the next
        // drawing, when its `onValidate` already sees the new pair.
        triggers[other].next()
      }}
      onValidate={({ next }) => {
        onCheck()
        // With latitude 10 and no longitude this compares true with false, so both fields are
        // wrong. Two empty fields compare false with false and are left to the field's own rules.
        const isPair = (typeof next === 'number') === (typeof pair[other] === 'number')
        return isPair ? null : { value: next, error: { code: 'default.no.label' } }
      }}
    />
  )
  return (
    <>
      {draw('latitude', 'longitude')}
      {draw('longitude', 'latitude')}
    </>
  )
}

it('takes a number that is none for an empty field', async () => {
  // The empty `constraints` matter: without the object no rule is applied, and NaN would bring no
  // message.
  const none = { type: INPUT_TYPES.number, value: Number.NaN, constraints: {} }
  await edit({ ...none, validateImmediately: true })
  expect([input().value, await getErrors()]).toEqual(['', ['This cannot be blank']])
  await draw(<FormField label="Count" {...none} />)
  expect(find('.FormField__value')?.textContent).toBe('')
})

// `toBe` compares with `Object.is`, so NaN matches NaN. A coordinate that cannot be read gives NaN
// rather than null, because the rules tell an invalid axis from a blank field.
it.each([
  [parseNumberEvent, '12.7', 12],
  [parseNumberEvent, '', null],
  [parseNumberEvent, 12, null],
  [parseFloatEvent, '1,5', 1.5],
  [parseFloatEvent, '-', null],
  [parseFloatEvent, '\u221233,86', -33.86],
  [getParser({ axis: 'latitude' }), '33,8688 S', -33.8688],
  [getParser({ axis: 'latitude' }), '33,8688', 33.8688],
  [getParser({ axis: 'latitude' }), '33.8688 S, 70.6693 W', -33.8688],
  [getParser({ axis: 'longitude' }), '33.8688 S, 70.6693 W', -70.6693],
  [getParser({ axis: 'longitude' }), '70,6693 W, 33,8688 S', -70.6693],
  [getParser({ axis: 'longitude' }), '-33.8688, 151.2', 151.2],
  [getParser({ axis: 'latitude' }), '33.8688 S 70.6693 W', -33.8688],
  [getParser({ axis: 'longitude' }), '-33.8688 -70.6693', -70.6693],
  [getParser({ axis: 'latitude' }), '70.6693 W', Number.NaN],
  [getParser({ axis: 'latitude' }), '-', Number.NaN],
  [parseCheckboxEvent, 'true', true],
  [parseCheckboxEvent, 'on', false],
])('%o reads %j as %j', (parse, value, result) => expect(parse(ofValue(value))).toBe(result))

describe('a text', () => {
  it.each(['onChange', 'onBlur'] as const)(
    'that is too long is cut between whole characters, without a message (%s)',
    async (validationMode) => {
      const owner = spyOnOwner()
      await edit({ ...owner, validationMode, constraints: { min: 1, max: 6 } })
      // "Mast " takes 5 UTF-16 units and the emoji with its skin tone 4 more. It would end at 9,
      // beyond 6, so the cut falls back to 5.
      await type('input', 'Mast 👷🏽 North')
      expect(owner.onChange).toHaveBeenLastCalledWith({ target: { value: 'Mast ', isValid: true } })
      expect(input().value).toBe('Mast ')
      expect(await getErrors()).toEqual([])
    },
  )

  it('that was too long before can be shortened, and loses nothing else', async () => {
    const owner = spyOnOwner()
    await edit({ ...owner, value: 'Mast north of the quarry', constraints: { max: 6 } })
    await type('input', 'Mast north of the quarr')
    // The held text has 23 characters by now. This one has 28, so the held text stays; the first
    // edit, from 24 to 23, was let through.
    await type('input', 'Mast north of the old quarry')
    expect(input().value).toBe('Mast north of the quarr')
    expect(await getErrors()).toEqual(['This cannot exceed 6 characters'])
    expect(owner.onChange.mock.lastCall?.[0].target.isValid).toBe(false)
  })

  it('says what is wrong beside its input, and tells its owner before the change', async () => {
    const owner = spyOnOwner()
    await edit({ ...owner, value: 'Mast', constraints: { min: 3 } })
    await type('input', 'Ma')
    await type('input', 'M')
    // The second entry breaks the same rule with the same parameters, so it is not reported again.
    // The value is still "Mast" because validity is reported before the field takes the new text.
    expect(owner.onValidationChange).toHaveBeenCalledExactlyOnceWith({
      target: { value: 'Mast', isValid: false },
    })
    expect(owner.onValidationChange).toHaveBeenCalledBefore(owner.onChange)
    await getErrors()
    // Looked up by attribute, since an id from `useId` may hold characters that a `#` selector
    // does not accept.
    const [label, message] = ['labelledby', 'describedby'].map(
      (name) => find(`[id="${input().getAttribute(`aria-${name}`)}"]`).textContent,
    )
    expect([label, message]).toEqual(['Name', 'This must be at least 3 characters'])
  })

  it('is checked on leaving when its owner wants it so', async () => {
    const owner = spyOnOwner()
    await edit({ ...owner, validationMode: 'onBlur', constraints: {} })
    await type('input', 'a')
    await type('input', '')
    expect(await getErrors()).toEqual([])
    await leave()
    expect(await getErrors()).toEqual(['This cannot be blank'])
  })

  it('outlives a new value of its owner, which an untouched field takes', async () => {
    await edit({ value: 'Mast' })
    await edit({ value: 'Tower' })
    expect(input().value).toBe('Tower')
    await type('input', 'Tower 2')
    // "Tower 2" differs from the owner's previous "Tower", so the field counts as touched and
    // keeps its text.
    await edit({ value: 'Bridge' })
    expect(input().value).toBe('Tower 2')
    // Ending the editing discards the field's own copy, which is why the next edit starts from
    // "Bridge".
    await edit({ value: 'Bridge', isEditing: false })
    expect(find('.FormField__value').textContent).toBe('Bridge')
    await edit({ value: 'Bridge' })
    expect(input().value).toBe('Bridge')
  })

  it('follows the check of its owner, in value and error', async () => {
    // An answer replaces the field's rules entirely: '' passes without an error although it is
    // blank. Null hands over to them, so "yes" fails with 3 of 4 characters.
    const onValidate = ({ next }: { next: unknown }) =>
      next === 'no' ? { value: 'No', error: 'Taken' } : next === '' ? { value: '' } : null
    await edit({ constraints: { min: 4 }, onValidate })
    await type('input', 'no')
    expect(await getErrors()).toEqual(['Taken'])
    expect(input().value).toBe('No')
    await type('input', '')
    expect(await getErrors()).toEqual([])
    await type('input', 'yes')
    expect(await getErrors()).toEqual(['This must be at least 4 characters'])
  })

  it('is judged again when its rules change while it is wrong', async () => {
    const owner = spyOnOwner()
    await edit({ ...owner, constraints: { min: 4 } })
    await type('input', 'ab')
    // Constraints are compared by identity, and a new object leads to a new check only while there
    // is an error or with `validateImmediately`.
    await edit({ ...owner, constraints: { min: 2 } })
    expect(await getErrors()).toEqual([])
    expect(owner.onValidationChange).toHaveBeenLastCalledWith({
      target: { value: 'ab', isValid: true },
    })
  })
})

describe('a number', () => {
  // After the name and constraints come the texts typed in turn, the value last told to the owner,
  // and the input's text before and after leaving. With a minimum of 3, typing "1" tells the owner
  // 3 but leaves "1" standing, so that "15" can still be typed; 95 over a maximum of 90 is
  // replaced at once.
  it.each<[string, Constraints, string[], unknown, string, string]>([
    ['keeps its comma while it is typed', DEGREES, ['1', '1,', '1,5'], 1.5, '1,5', '1.5'],
    ['begins with a minus sign', DEGREES, ['-', '-3'], -3, '-3', '-3'],
    ['stops at its upper bound at once', DEGREES, ['9', '95'], 90, '90', '90'],
    ['is raised to its lower bound on leaving', { min: 3 }, ['1'], 3, '1', '3'],
    ['can be typed across its lower bound', { min: 3 }, ['1', '15'], 15, '15', '15'],
    ['can be emptied', { nullable: true }, [''], null, '', ''],
    ['comes back on leaving when it is required', { min: 1 }, ['8', ''], 8, '', '8'],
    ['can be typed anew when it is required', { min: 1 }, ['', '5'], 5, '5', '5'],
    ['loses its leading zero on leaving', { min: 0 }, ['03'], 3, '03', '3'],
  ])('%s', async (_name, constraints, texts, value, typed, left) => {
    const onChange = vi.fn((_: ChangeEvent) => {})
    await edit({ type: INPUT_TYPES.number, value: 7, constraints, onChange })
    for (const text of texts) await type('input', text)
    expect(onChange).toHaveBeenLastCalledWith({ target: { value, isValid: true } })
    expect(input().value).toBe(typed)
    await leave()
    expect(input().value).toBe(left)
  })

  it('and its counterpart check each other until both are right, and then rest', async () => {
    const checks = vi.fn()
    await draw(<Coordinates onCheck={checks} />)
    await type('.latitude input', '10')
    expect(await getErrors()).toEqual(['No', 'No'])
    // Lets the throttled signals run out before counting. Each field signals the other when its
    // validity changes, and the exchange ends because an unchanged error is not reported.
    await pass(2000)
    checks.mockClear()
    await pass(5000)
    expect(checks).not.toHaveBeenCalled()
    await type('.longitude input', '20')
    await pass(200)
    expect(await getErrors()).toEqual([])
  })
})

it('a long text counts its characters; a box says what it stands for', async () => {
  await edit({ type: INPUT_TYPES.text_long, constraints: { max: 500 } })
  expect(find('.FormField__input_count').textContent).toBe('0 / 500')
  const onChange = vi.fn()
  const box = { type: INPUT_TYPES.checkbox, trueValue: 'Yes', falseValue: 'No', onChange }
  await draw(<FormField key="box" label="Private" isEditing {...box} />)
  await send('input', new MouseEvent('click', { bubbles: true }))
  expect(onChange).toHaveBeenCalledExactlyOnceWith({ target: { value: true, isValid: true } })
  expect(input().checked).toBe(true)
  expect(document.querySelector('.FormField__value')).toBeNull()
  // The word appears beside the box only when it is disabled and has a `trueValue`; the enabled
  // box above showed none.
  await draw(<FormField key="settled" label="Private" isEditing disabled value {...box} />)
  expect(find('.FormField__value').textContent).toBe('Yes')
  await draw(<FormField key="box" label="Private" value={false} {...box} />)
  expect(find('.FormField__value').textContent).toBe('No')
})

it('a field tells of what was entered, also without the focus, until that is taken or gone', async () => {
  const field = (value: string) => <FormField label="Note" isEditing value={value} />
  await draw(field('Mast'))
  expect(hasBegunWork()).toBe(false)
  await type('input', 'Mast 2')
  await leave()
  expect(hasBegunWork()).toBe(true)
  // The owner's value now equals the typed one, but the entry still counts as begun: the field
  // held something other than the previous "Mast", so its state is kept.
  await draw(field('Mast 2'))
  expect(hasBegunWork()).toBe(true)
  // Here the field holds exactly the owner's previous value, so it takes the new one and its mark
  // of begun work goes.
  await draw(field(''))
  expect(hasBegunWork()).toBe(false)
  await type('input', 'Mast 3')
  await page.clear()
  expect(hasBegunWork()).toBe(false)
})
