/*
 * Checks the select at two levels. The first group feeds expressions straight to the parser and
 * compares the options that come out. The second draws a real select in a container, opens its
 * popover and clicks rows, then looks at the shown text, the model and the calls of `ng-change`.
 * Both share one injector and root scope.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { startKit, startLegacy, until } from '~/core-components/test-legacy'
import { popoverSelectModule } from '.'

startKit()
const { get, draw, scope } = startLegacy([popoverSelectModule])

/**
 * The members go on a fresh child scope, so one expression's data does not reach the next. `$attr`
 * is there because the parser's error message prints it.
 */
const parse = (text: string | undefined, members: object = {}, nullable?: string) => {
  const scope = Object.assign(get('$rootScope').$new(), members)
  const attributes = { $attr: {}, options: text, nullable } as never
  return get('$selectOptions').parseOptionsExpression(text, scope, attributes)
}

// Popovers are looked up in the whole document, so a list left behind would count as rows of the
// next test.
afterEach(() => {
  document.body.replaceChildren()
})

describe('an options expression', () => {
  const roles = [
    { id: 'a', name: 'Admin', team: 'Office' },
    { id: 'm', name: 'Member', gone: true },
  ]
  const list = (text: string, members: object) =>
    parse(text, members)
      .getOptions()
      .items.map(({ selectValue, viewValue, label, group, disabled, className }) => [
        selectValue,
        viewValue,
        label,
        group ?? null,
        Boolean(disabled),
        className ?? null,
      ])

  it('reads all its clauses, over lines too', () => {
    const text = `role.id as role.name
      group by role.team disable when role.gone with class 'row-' + role.id
      for role in roles track by role.id`
    expect(list(text, { roles })).toEqual([
      ['a', 'a', 'Admin', 'Office', false, 'row-a'],
      ['m', 'm', 'Member', null, true, 'row-m'],
    ])
  })

  // Without `track by` a key comes from the hash, which puts the type before the value. A `(key,
  // value)` pair makes even an array be read as a record, so its first key is the text "0" and not
  // a number. The missing collection gives no options instead of an error.
  it.each([
    [
      'it for it in items',
      ['x', 'y'],
      [
        ['string:x', 'x', 'x'],
        ['string:y', 'y', 'y'],
      ],
    ],
    ['it.toUpperCase() for it in items', ['x'], [['string:x', 'x', 'X']]],
    ['key as value for (key, value) in items', { a: 1, $b: 2 }, [['string:a', 'a', 1]]],
    ['key as value for (key, value) in items', ['x'], [['string:0', '0', 'x']]],
    ['it for it in items', undefined, []],
  ])('reads "%s" of %j', (text, items, options) => {
    expect(list(text, { items }).map((option) => option.slice(0, 3))).toEqual(options)
  })

  it('says what is wrong with a text that does not fit', () => {
    expect(() => parse('role of roles')).toThrow(
      /^Expected expression in form of .* but got 'role of roles'\. Attributes: /,
    )
    expect(() => parse(undefined)).toThrow('Expected expression')
  })
})

describe('the drop-down', () => {
  // Would show 49, bold type or a broken attribute if any of it were read as template, markup or
  // expression.
  const NAME = `{{7*7}} <b>x</b> 'onload="`
  const PHASES = [
    { id: 1, name: 'Phase 1' },
    { id: 2, name: 'Phase 1' },
    { id: 3, name: NAME, group: 'Late' },
    { id: 4, name: 'Closed', isClosed: true },
  ]
  const TRACKED = `it as it.name group by it.group disable when it.isClosed
    for it in items track by it.id`

  // The value sits inside `task` so that `ng-model` writes to an object the test also holds,
  // whichever scope does the writing.
  const open = async (options: string, items: unknown[], value: unknown) => {
    const changed = vi.fn()
    const values = { items, changed, task: { value } }
    const host = draw(
      `<div popover-select-container><p>Phase</p><popover-select ng-model="task.value"
        ng-change="changed()" options="${options}" nullable="'Misc'"></popover-select></div>`,
      values,
    )
    const select = host.querySelector('popover-select') as HTMLElement
    // Opens the list by a click on the text beside the select. It waits for text, not just for
    // rows, since the labels are bound and appear only after a digest.
    const choose = async (index: number) => {
      host.querySelector('p')?.click()
      await until(() => expect(rows()[0]?.textContent).toBeTruthy())
      rows()[index]?.click()
    }
    return { select, choose, values }
  }
  const rows = () => [...document.querySelectorAll<HTMLElement>('ion-popover .item')]
  // Hiding takes time, and until it ends the old rows would be taken for those of the next list.
  const closed = () => until(() => expect(rows()).toEqual([]))

  it('lists names as they were typed, groups last, and tells two of one name apart', async () => {
    const { select, choose, values } = await open(TRACKED, PHASES, { id: 1 })
    expect(select.textContent).toBe('Phase 1')
    // Row 0 is the choice of nothing, so row 2 is the second phase, which only its id tells from
    // the first.
    await choose(2)
    expect(rows().map(({ textContent }) => textContent)).toEqual([
      ...['Misc', 'Phase 1', 'Phase 1', 'Closed', 'Late'],
      NAME,
    ])
    expect(values.task.value).toEqual(PHASES[1])
    expect(values.changed).toHaveBeenCalledOnce()
    await closed()
    // The divider "Late" is an item too and takes index 4, which puts the option under it at 5.
    await choose(5)
    expect(select.textContent).toBe(NAME)
    await closed()
    await choose(0)
    expect([select.textContent, values.task.value]).toEqual(['Misc', null])
    expect(values.changed).toHaveBeenCalledTimes(3)
    await closed()
  })

  it('takes no disabled option, and no change for the one that is shown', async () => {
    const { choose, values } = await open(TRACKED, PHASES, { id: 1 })
    await choose(3)
    await choose(1)
    expect(values.changed).not.toHaveBeenCalled()
    await closed()
  })

  it('follows its model and its options without a word to the owner', async () => {
    const items = [{ id: 1, name: 'Old' }]
    const { select, values } = await open(TRACKED, items, { id: 1 })
    items[0] = { id: 1, name: 'New' }
    scope.$digest()
    expect(select.textContent).toBe('New')
    // No option has id 9: the select falls back to the label for nothing, but the model keeps its
    // value.
    values.task.value = { id: 9 }
    scope.$digest()
    expect([select.textContent, values.task.value]).toEqual(['Misc', { id: 9 }])
    expect(values.changed).not.toHaveBeenCalled()
  })

  it('opens once from the keyboard, and marks a chosen text', async () => {
    const { select } = await open('it for it in items', ['low', 'high'], 'high')
    // Three rows must come of this, the empty choice and two texts; a second list from the second
    // Enter would double them.
    for (const key of ['a', 'Enter', 'Enter'])
      select.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    await until(() =>
      expect(rows().map((row) => row.getAttribute('aria-checked'))).toEqual([
        ...['false', 'false', 'true'],
      ]),
    )
    rows()[1]?.click()
    expect(select.textContent).toBe('low')
    await closed()
  })
})
