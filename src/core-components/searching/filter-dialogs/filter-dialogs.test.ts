/*
 * Tests the filter dialog's controller and page template as one piece. `open` builds the
 * controller on a scope that the tests share and draws the template against it; the tests then
 * click real checkboxes or call the controller. What they check is the ticks on the page, or the
 * result that the mocked `$modal.hide` was last given.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import {
  buildFilterTemplate,
  checkboxGroup,
  DateFilterDialogController,
  dateRangeSection,
  type FilterOptions,
} from '.'

const template = buildFilterTemplate(
  checkboxGroup({
    group: 'status',
    title: 'tasks.filters.status.header.label',
    options: [
      { key: 'pending', label: 'status.pending.label' },
      { key: 'complete', label: 'status.complete.label', selectsAll: true },
    ],
  }),
  dateRangeSection,
)

/**
 * `has_rejections` has no box in the template but is a key of the group, so it counts: "All" needs
 * three options on, not two.
 */
const DEFAULTS = {
  status: { pending: true, complete: true, has_rejections: true },
  dateRange: { useAfter: false, useBefore: false },
}
const ORDER = { currentMethod: 'ascending', property: 'name' } as const

const hide = vi.fn()
const { get, draw, scope } = startLegacy([])
const lastResult = () => hide.mock.lastCall?.[0]

function open(filterOptions: FilterOptions = DEFAULTS, order: typeof ORDER | undefined = ORDER) {
  const dialog = get('$controller')(DateFilterDialogController, {
    $scope: scope,
    $modal: { hide },
    defaultFilterOptions: DEFAULTS,
    defaultSortOptions: order,
    filterOptions,
    sortOptions: order,
  })
  // Drawn after the controller is built, since its constructor puts `filterDialog` on the scope,
  // which the bindings read.
  const page = draw(template)
  const boxes = [...page.querySelectorAll<HTMLInputElement>('input')]
  // In page order the boxes are "All", pending, complete, and then the two date switches.
  return { dialog, boxes, ticked: () => boxes.slice(0, 3).map(({ checked }) => checked) }
}

beforeEach(() => {
  document.body.replaceChildren()
})

describe('the "All" box of a group', () => {
  it('is on exactly while every option is, the one without a box too', () => {
    const { dialog, boxes, ticked } = open()
    const [all, pending, complete] = boxes
    // The fourth click turns complete off, which does not toggle the group, as its `ng-change`
    // runs `toggleAll` only when the model is true. `has_rejections` is then the one option on, 1
    // of 3, so the fifth click turns everything on.
    const seen = [all, all, pending, complete, all, pending].map((box) => {
      box?.click()
      return ticked()
    })
    expect(seen).toEqual([
      [false, false, false],
      [true, true, true],
      [false, false, true],
      [false, false, false],
      [true, true, true],
      [false, false, true],
    ])
    dialog.reset()
    // `reset` is called directly here and not through `ng-click`, so nothing else would start the
    // digest that updates the boxes.
    scope.$digest()
    expect(ticked()).toEqual([true, true, true])
  })

  it('turns on with an option that stands for the whole group', () => {
    const { boxes, ticked } = open({
      ...DEFAULTS,
      status: { pending: false, complete: false, has_rejections: false },
    })
    expect(ticked()).toEqual([false, false, false])
    // The forced `toggleAll` sets the options but not `showAll`; the controller's watch ticks
    // "All" once 3 of 3 are on.
    boxes[2]?.click()
    expect(ticked()).toEqual([true, true, true])
  })
})

it('holds a date only while its switch is on, and takes in the whole day', () => {
  // Only `Date` is faked, so timers run as usual. At 15:00 neither bound of the day equals the
  // current time, so the expected 00:00 and 23:59:59.999 must come from the rounding.
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 15), toFake: ['Date'] })
  const { dialog, boxes } = open()
  const [after, before] = boxes.slice(3)
  after?.click()
  before?.click()
  dialog.submitData()
  expect(lastResult().filterOptions.dateRange).toEqual({
    useAfter: true,
    useBefore: true,
    afterDate: new Date(2026, 2, 5),
    beforeDate: new Date(2026, 2, 5, 23, 59, 59, 999),
  })
  // Read after submitting, because `submitData` replaces `filterOptions` and its `dateRange` with
  // new objects.
  const { dateRange } = dialog.filterOptions as Record<'dateRange', object>
  // Clears the date while its switch stays on; the next click turns the other switch off. Both
  // ways must end in the defaults, with the date keys left out and not null.
  Object.assign(dateRange, { afterDate: null })
  before?.click()
  dialog.submitData()
  expect(lastResult()).toEqual({ filterOptions: DEFAULTS, sortOptions: ORDER })
  vi.useRealTimers()
})

describe('sorting', () => {
  it('turns from one method to the next, and begins anew with another property', () => {
    const { dialog } = open()
    // The icon is asked for `name` each time, so it is empty after the step to `date`, and also
    // for the method `none`, which has no icon.
    const seen = ['name', 'name', 'name', 'date'].map((property) => {
      dialog.updateSort(property)
      return [dialog.sortOptions?.currentMethod, dialog.getSortIconClass('name')]
    })
    expect(seen).toEqual([
      ['descending', 'ion-android-arrow-up'],
      ['none', ''],
      ['ascending', 'ion-android-arrow-down'],
      ['ascending', ''],
    ])
  })

  it('is left out by a list that has none', () => {
    // Null and not undefined, since undefined would bring in the parameter's default, `ORDER`.
    const { dialog } = open(DEFAULTS, null as never)
    dialog.updateSort('name')
    dialog.submitData()
    expect(lastResult()).toEqual({ filterOptions: DEFAULTS })
  })
})

it('takes the focus away from the search field it was opened from, not from the first of the page', () => {
  open()
  // Both fields have the same id, so a lookup by id would find the first, while the focus is in
  // the second.
  const page = draw('<input id="search-filter"><input id="search-filter">')
  const [, field] = page.querySelectorAll('input')
  field?.focus()
  scope.$broadcast(VIEW_EVENTS.MODAL_HIDDEN)
  expect(document.activeElement).toBe(document.body)
})
