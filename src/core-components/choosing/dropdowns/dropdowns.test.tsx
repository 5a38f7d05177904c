/*
 * Tests the dropdowns from outside: they are drawn on a page, pressed and typed into, and judged
 * by their text, focus and calls to the owner. Two helpers, `getDisplayValue` and `getHeight`, and
 * the placing of the menu are checked directly with tables of cases. Each `show` draws its
 * component with defaults that a test overrides, and a second `show` in a test stands for an owner
 * that passes new props. Mocks are shared within a `describe`, so tests that count calls clear
 * them first.
 */
import { describe, expect, it, vi } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { click, find, openPage, pass, press, type } from '~/core-components/test-components'
import {
  Dropdown,
  DropdownList,
  DropdownListField,
  type DropdownListFieldProps,
  type DropdownListProps,
  getDisplayValue,
} from '.'
import { getHeight } from './dropdown-list-view'
import { placeMenu } from './menu-place'

interface Person {
  id: string
  name: string
}

/**
 * Gives new objects at each call, with ids `p0`, `p1` and so on. `DropdownList` still knows a
 * record again, because it compares ids.
 */
const people = (count: number): Person[] =>
  [...Array(count).keys()].map((index) => ({ id: `p${index}`, name: `Person ${index}` }))
const toOption = (value: Person) => ({ value, label: value.name })
const [ann, bea] = people(2) as [Person, Person]

const { draw } = openPage()
const control = () => find('.DropdownList__control')
const menu = () => document.querySelector<HTMLElement>('.DropdownList__menu')
/**
 * Finds the faces inside the rows by class. With `selectNull` the null row comes first, so index 1
 * is the first record.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('.DropdownList__option')]
const texts = () => rows().map((row) => row.textContent)
/**
 * The menu must be closed beforehand, since a press on the control of an open one closes it.
 */
const choose = async (index: number) => {
  await click(control())
  await click(rows()[index] as HTMLElement)
}

// A label of 0 or an empty one is kept. A label that is an object gives way to the value, and a
// value that is an object shows as nothing.
it.each([
  [{ label: '', value: 'b' }, ''],
  [{ label: 0, value: 'b' }, 0],
  [{ label: { value: 1 }, value: 'b' }, 'b'],
  ['a', 'a'],
  [null, ''],
  [{ value: {} }, ''],
])('%j is displayed as %j', (model, text) => expect(getDisplayValue(model)).toBe(text))

// 264 is (5 + 1) * 44, and (7 + 1) * 44 = 352 meets the limit of 300. `NO_DATA` counts as loaded
// and gives the least height, while `LOADING_MORE` gives 150 even with 30 options.
it.each([
  [{ options: 5, selectNull: true }, 264],
  [{ options: 7, selectNull: true }, 300],
  [{ options: 1, hasFilter: true }, 76],
  [{ options: 0 }, 50],
  [{ options: 30, mode: ViewMode.LOADING_MORE }, 150],
  [{ options: 0, mode: ViewMode.NO_DATA }, 50],
])('the menu with %o is %i px high', ({ options, ...rest }, height) => {
  const settings = { mode: ViewMode.SUCCESS, hasFilter: false, ...rest }
  expect(getHeight({ ...settings, options: people(options).map(toOption) })).toBe(height)
})

// A control at 500 ends at 544, and 300 more would reach 844 on a screen of 800. Moving up by 64
// ends the menu at 780.
it.each([
  ['below its control', 100, { top: 144, height: 300 }],
  [
    'moved up, where it would leave the screen',
    500,
    { top: 544, height: 300, translate: '0 -64px' },
  ],
])('the menu lies %s, and stays there when it gets smaller', (_place, top, place) => {
  const offset = { top, left: 10, width: 200, height: 44 } as DOMRect
  // `reach` stays at 300 while the height falls to 76. If the place followed the height, 544 + 76
  // = 620 would fit and the menu would jump down.
  for (const height of [300, 76])
    expect(placeMenu(offset, { height, reach: 300 }, 800)).toEqual({
      left: 10,
      width: 200,
      ...place,
      height,
    })
})

describe('DropdownList', () => {
  const onChange = vi.fn()
  const onFocus = vi.fn()
  const onFilterChange = vi.fn()
  const show = (props: Partial<DropdownListProps<Person>> = {}) =>
    draw(
      <DropdownList
        mode={ViewMode.SUCCESS}
        options={people(3).map(toOption)}
        onChange={onChange}
        onFocus={onFocus}
        onFilterChange={onFilterChange}
        {...props}
      />,
    )

  // Row 1 is the record already selected, so choosing it is silent. The later two choices are
  // reported though the owner passes no new value: the dropdown keeps the selection itself.
  it('reports a choice only when it changes something', async () => {
    onChange.mockClear()
    await show({ selectNull: true, placeholder: 'Misc', value: toOption(ann) })
    await choose(1)
    expect(onChange).not.toHaveBeenCalled()
    await choose(2)
    await choose(0)
    expect(onChange.mock.calls).toEqual([[bea], [null]])
    expect(control().textContent).toBe('Misc')
  })

  // The renamed option has the same id and so the old label stays. Another id, or no value at all,
  // replaces it.
  it('follows its owner, but keeps the label of a record that is still the same', async () => {
    await show({ value: toOption(ann) })
    await show({ value: { value: ann, label: 'Renamed' } })
    expect(control().textContent).toBe('Person 0')
    await show({ value: toOption(bea) })
    expect(control().textContent).toBe('Person 1')
    await show()
    expect(control().textContent).toBe('Select...')
  })

  it('tells each press of its control, and none beside its menu', async () => {
    onFocus.mockClear()
    await show()
    await click(control())
    await click(control())
    await click(control())
    await click('.DropdownList__backdrop')
    // The argument tells whether the menu was open when the control was pressed. The press on the
    // backdrop closes the menu without a fourth call.
    expect(onFocus.mock.calls).toEqual([[false], [true], [false]])
    expect(menu()).toBeNull()
  })

  // The press must reach the element around the control, and neither `onFocus` nor the menu may
  // answer it.
  it('lets the presses through while it is switched off', async () => {
    onFocus.mockClear()
    const onRow = vi.fn()
    await draw(
      // biome-ignore lint/a11y: stands for a row
      <div onClick={onRow}>
        <DropdownList mode={ViewMode.SUCCESS} options={[]} disabled onFocus={onFocus} />
      </div>,
    )
    await click(control())
    expect([onRow.mock.calls.length, onFocus.mock.calls.length, menu()]).toEqual([1, 0, null])
  })

  it('filters from twenty options on, and goes on when few are left', async () => {
    await show({ options: people(19).map(toOption) })
    await click(control())
    expect(menu()?.querySelector('input')).toBeNull()
    // The menu is still open from the press above. The box arrives with the twentieth option and
    // takes the focus, as the user has not moved it since opening.
    await show({ options: people(20).map(toOption) })
    expect(document.activeElement).toBe(menu()?.querySelector('input'))
    await type('.DropdownList__menu input', 'a')
    await type('.DropdownList__menu input', 'ab')
    // As long as the pause of the filter box, so both inputs end in a single report.
    await pass(450)
    expect(onFilterChange).toHaveBeenCalledExactlyOnceWith('ab')
    // One option is far below the limit, yet the box and its text stay until the menu closes.
    await show({ options: people(1).map(toOption) })
    expect(menu()?.querySelector('input')?.value).toBe('ab')
  })

  it('keeps its height while a further page loads, and tells of no empty list that failed', async () => {
    const heights = []
    for (const mode of [ViewMode.LOADING_MORE, ViewMode.SUCCESS, ViewMode.LOADING_MORE]) {
      await show({ mode, options: people(19).map(toOption) })
      // Opened just once: the height to be kept lives in the mounted menu and would be lost by
      // closing it.
      if (!menu()) await click(control())
      heights.push(menu()?.style.height)
    }
    // The first 150 is the room for a status. Then 19 * 44 = 836 is cut to 300, and the next
    // loading may not shrink it.
    expect(heights).toEqual(['150px', '300px', '300px'])
    await show({ mode: ViewMode.EOTHER, options: [] })
    // The exact text also proves that "No options found" is missing beside the error.
    expect(menu()?.textContent).toBe('An error occurred.')
  })

  it('offers its null row while the others load', async () => {
    await show({ mode: ViewMode.LOADING, selectNull: true, placeholder: 'Misc' })
    await click(control())
    expect(texts()).toEqual(['Misc'])
  })

  it('draws rows and the selection with a face of its owner', async () => {
    const component = ({
      model,
      className = '',
      isSelected,
    }: {
      model: { label?: unknown }
      className?: string
      isSelected?: boolean
    }) => <b className={className}>{`${model.label} ${isSelected}`}</b>
    // `className` replaces the default class of the rows, so `rows()` would find none here and the
    // test looks for `.face`.
    await show({
      value: toOption(ann),
      optionConfig: { component, className: 'face', placeholderClassName: 'shown' },
    })
    await click(control())
    // The face in the control is given false even for a selected record; faces in rows are given
    // no `isSelected`.
    expect(find('.shown').textContent).toBe('Person 0 false')
    expect(document.querySelectorAll('.face')).toHaveLength(3)
  })

  it('is used by keyboard, and closes alone by Escape', async () => {
    await show({ value: toOption(ann) })
    // On closing, the menu gives the focus back to whatever had it at opening, so the control must
    // have it first.
    control().focus()
    await press(control(), 'Enter')
    expect(document.activeElement?.textContent).toBe('Person 0')
    await press(document.activeElement as Element, 'ArrowDown')
    await press(document.activeElement as Element, 'Enter')
    expect(onChange).toHaveBeenLastCalledWith(bea)
    expect(document.activeElement).toBe(control())
    await press(control(), 'Enter')
    await press(document.activeElement as Element, 'Escape')
    expect(menu()).toBeNull()
  })
})

describe('DropdownListField', () => {
  const onChange = vi.fn()
  const getLabel = vi.fn(({ name }: Person) => name)
  const show = (props: Partial<DropdownListFieldProps<Person>> = {}) =>
    draw(
      <DropdownListField
        label="Contact"
        nullLabel={{ code: 'default.okay.label' }}
        mode={ViewMode.SUCCESS}
        selectNull
        isEditing
        options={people(2).map(toOption)}
        getLabel={getLabel}
        onChange={onChange}
        {...props}
      />,
    )
  // Lets 300 pass before it reads the error. It gives undefined when there is no error element,
  // which is how a test sees that the field is content.
  const getError = async () => {
    await pass(300)
    return document.querySelector('.FormField__input_error')?.textContent
  }

  it('shows its null label while nothing is chosen, and asks for no other', async () => {
    getLabel.mockClear()
    await show()
    expect(control().textContent).toBe('OK')
    await show({ isEditing: false })
    expect(find('.FormField__value').textContent).toBe('OK')
    // `getLabel` takes a record apart and would throw on null or undefined, so the field must not
    // call it without a value.
    expect(getLabel).not.toHaveBeenCalled()
  })

  it('wants a choice unless it may stay empty', async () => {
    // Constraints without `nullable` demand a choice; with no constraints at all the field has no
    // such rule.
    await show({ value: ann, constraints: {} })
    await choose(0)
    expect(onChange).toHaveBeenLastCalledWith({ target: { value: null, isValid: false } })
    expect(await getError()).toBe('You must select something')
    // A new value from the owner starts the field's state afresh, and the error goes with the old
    // one.
    await show({ value: bea, constraints: {} })
    expect(await getError()).toBeUndefined()
    await show({ value: bea, constraints: { nullable: true } })
    await choose(0)
    expect(onChange).toHaveBeenLastCalledWith({ target: { value: null, isValid: true } })
  })

  it('leaves the judgement to its owner', async () => {
    // Gives back the old record with an error, so `onChange` must report `ann` although `bea` was
    // pressed.
    const onValidate = vi.fn(() => ({ value: ann, error: 'Taken' }))
    await show({ value: ann, onValidate })
    await choose(2)
    expect(onValidate).toHaveBeenCalledExactlyOnceWith({ prev: ann, next: bea })
    expect(onChange).toHaveBeenLastCalledWith({ target: { value: ann, isValid: false } })
    expect(await getError()).toBe('Taken')
    // The value is unchanged, so the field still holds "Taken"; the owner's error is shown in its
    // place.
    await show({ value: ann, onValidate, error: 'Offline' })
    expect(await getError()).toBe('Offline')
  })
})

describe('Dropdown', () => {
  it('reports the whole option, compared by identity', async () => {
    const onChange = vi.fn()
    const none = { label: 'None', value: null }
    const options = [none, { label: 'Roof', value: 'roof' }, { label: '', value: '' }]
    const show = (value?: (typeof options)[number]) =>
      draw(<Dropdown<string> options={options} value={value} onChange={onChange} />)
    await show()
    await choose(2)
    expect(onChange).not.toHaveBeenCalled()
    await choose(1)
    expect(onChange).toHaveBeenLastCalledWith(options[1])
    await show()
    expect(control().textContent).toBe('Select...')
    // The cleared selection holds null, as this option does, so nothing changes and the count
    // stays at the one call for "Roof".
    await choose(0)
    expect(onChange).toHaveBeenCalledOnce()
  })

  it('holds groups, and options that are records', async () => {
    const onChange = vi.fn()
    const items = people(2).map(toOption)
    await draw(
      <Dropdown<Person> options={[{ type: 'group', name: 'Crew', items }]} onChange={onChange} />,
    )
    await click(control())
    // The group counts as one entry, whatever it holds: 1 * 44 = 44, raised to the least height of
    // 50.
    expect(menu()?.style.height).toBe('50px')
    // Rows in a group have a class with a single hyphen, which `rows()` does not match.
    await click(document.querySelectorAll('.DropdownList-option')[1] as Element)
    expect(onChange).toHaveBeenCalledExactlyOnceWith(items[1])
  })
})
