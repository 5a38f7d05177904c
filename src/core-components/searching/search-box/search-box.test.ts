/*
 * Drives the filter-input element through its compiled template. open() draws it with mocked
 * callbacks and a mocked $modal, and gives back its three fields, its buttons and small readers of
 * their state. The tests then check which fields can be used, what an edit reports and what a
 * visit to the filter dialog changes.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { filtersModule } from '~/core-components/searching'
import { startLegacy, until } from '~/core-components/test-legacy'
import { phoneSearchButtonModule } from '.'

const show = vi.fn()
const onChange = vi.fn()
const onOptions = vi.fn()
const onOrder = vi.fn()
const ORDER = { currentMethod: 'ascending', property: 'name' }

/**
 * A pending status of true is what isDefaultFilterOptions below takes for the default, so the
 * button starts unmarked; pass false to start with a filter that differs.
 */
function open(attributes = '', filterOptions = { status: { pending: true } }) {
  const { get, draw } = startLegacy([filtersModule, phoneSearchButtonModule], {
    $modal: { show } as never,
  })
  // The sort options are copied, so that a write to them cannot reach ORDER, which also serves as
  // the default.
  const currentFilter = { filter: '', filterOptions, sortOptions: { ...ORDER } }
  const filterModalOptions = {
    locals: { defaultSortOptions: ORDER },
    isDefaultFilterOptions: (options: typeof filterOptions) => options.status.pending,
  }
  const box = draw(
    `<filter-input model="currentFilter" filter-modal-options="filterModalOptions"
      on-change="onChange" on-filter-options-update="onOptions" on-sort-options-update="onOrder"
      ${attributes}></filter-input>`,
    { currentFilter, filterModalOptions, onChange, onOptions, onOrder },
  )
  const fields = [...box.querySelectorAll('input')]
  const button = box.querySelector('.FilterInput__filterBtn') as HTMLElement
  return {
    $q: get('$q'),
    currentFilter,
    filterModalOptions,
    fields,
    button,
    toggle: box.querySelector('.SearchBox__toggle') as HTMLElement,
    usable: () => fields.map(({ disabled }) => !disabled),
    // Cuts the class names to their endings; an empty list means that the button bears neither
    // mark.
    marks: () =>
      ['show', 'pulse'].filter((mark) => button.classList.contains(`not-default-${mark}`)),
  }
}

beforeEach(() => {
  document.body.replaceChildren()
  // The mocks belong to the whole file: calls left from an earlier test would upset the checks on
  // what was called.
  vi.clearAllMocks()
})

describe('the mobile, the desktop and the panel field', () => {
  // With no attributes the box starts collapsed and every field is disabled. The lock frees the
  // second one alone, as only the desktop field's ng-disabled looks at it.
  it.each([
    ['', [false, false, false]],
    ['search-only="true" locked-open-desktop="true"', [false, true, false]],
    ['search-only=""', [true, true, true]],
    ['search-only="false"', [true, true, true]],
  ])('with %j are usable: %j', (attributes, usable) =>
    expect(open(attributes).usable()).toEqual(usable),
  )

  it('open with a tap, ready to type, and report every edit', () => {
    const { toggle, fields, usable, currentFilter } = open()
    toggle.click()
    expect(usable()).toEqual([true, true, true])
    expect(fields).toContain(document.activeElement)
    for (const text of ['m', 'ma']) {
      // Setting the value fires nothing by itself; ng-model learns of it from the input event.
      Object.assign(fields[2] as HTMLInputElement, { value: text })
      fields[2]?.dispatchEvent(new Event('input'))
    }
    expect(onChange.mock.calls).toEqual([['m'], ['ma']])
    // The text went into the panel field, and the first field shows it through the shared model.
    expect([currentFilter.filter, fields[0]?.value]).toEqual(['ma', 'ma'])
  })

  it('take the focus when the phone’s search button is pressed', async () => {
    const { fields } = open()
    document.dispatchEvent(new Event('searchbutton'))
    await until(() => expect(fields).toContain(document.activeElement))
  })
})

describe('the way to the filter dialog', () => {
  const hidden = (button: HTMLElement) => button.classList.contains('visibility-btn')

  it('shows only where it is allowed, and while the box is collapsed', () => {
    expect(hidden(open().button)).toBe(true)
    const { button, toggle } = open('show-filter-options="true"')
    expect(hidden(button)).toBe(false)
    toggle.click()
    expect(hidden(button)).toBe(true)
  })

  it('hands on what was chosen, and pulses when that is the default again', async () => {
    const { $q, button, marks, currentFilter, filterModalOptions } = open('', {
      status: { pending: false },
    })
    expect(marks()).toEqual(['show'])
    const chosen = { filterOptions: { status: { pending: true } }, sortOptions: ORDER }
    // A $q promise settles within a digest, and ng-click runs one, so the results can be checked
    // right after the click.
    show.mockReturnValueOnce($q.resolve(chosen))
    button.click()
    expect(show).toHaveBeenCalledWith(filterModalOptions)
    expect(filterModalOptions).toMatchObject({
      controller: 'FilterDialogController',
      animation: 'slide-in-right',
    })
    expect(onOptions).toHaveBeenCalledWith(chosen.filterOptions)
    expect(onOrder).toHaveBeenCalledWith(ORDER)
    expect(currentFilter.filterOptions).toEqual(chosen.filterOptions)
    expect(marks()).toEqual(['pulse'])
    // The pulse ends by itself after a while, hence the wait.
    await until(() => expect(marks()).toEqual([]))
  })

  it('changes nothing when the dialog is dismissed', () => {
    const { $q, button, marks } = open()
    show.mockReturnValueOnce($q.reject(null))
    button.click()
    expect(onOptions).not.toHaveBeenCalled()
    expect(marks()).toEqual([])
  })
})
