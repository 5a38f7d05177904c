/*
 * Runs actions through the joined reducer of both pin lists and looks at where the pins end up.
 * Small builders make pins, pages and action sequences, so that a test reads as a story: load,
 * press, refuse, sweep. The last tests leave the reducer aside and call the sorting and filtering
 * functions directly.
 */
import { expect, it } from 'vitest'
import type { PinRecord } from '~/priorities/pin-record'
import { USER_PRIORITY } from '~/priorities/user-priority'
import { tellRecord } from '~/state/told-record'
import { prioritiesListReducers as reduce } from '.'
import { sweepList, sweepListError, sweepListSuccess, togglePin, togglePinError } from './actions'
import { autoList, pinnedList } from './lists'
import { getSortingDate } from './pin-dates'
import { defaultFilterOptions, isVisible } from './pin-filter'

const { AUTO_PINNED, PINNED, NONE } = USER_PRIORITY

/**
 * The given target is spread last, so a test can replace the collection or the name as well as add
 * fields.
 */
const pin = (id: string, priority: number, target: object = {}): PinRecord => ({
  id,
  priority,
  target: { collection: 'tasks', name: id, ...target },
})
const byId = (...pins: PinRecord[]) => Object.fromEntries(pins.map((one) => [one.id, one]))

type Action = Parameters<typeof reduce>[1]

/**
 * Folds the actions over the state that the reducer makes out of `undefined`, so each call begins
 * with fresh lists.
 */
const run = (...actions: Action[]) =>
  actions.reduce<ReturnType<typeof reduce> | undefined>(
    reduce,
    reduce(undefined, { type: 'start', payload: {} }),
  ) as ReturnType<typeof reduce>
/**
 * The automatic list comes first, the pinned one second. Ids keep the order in which they were put
 * into the map.
 */
const idsIn = ({ autoPriorities, pinnedPriorities }: ReturnType<typeof run>) =>
  [autoPriorities, pinnedPriorities].map(({ list }) => Object.keys(list))

const auto = (...pins: PinRecord[]) => autoList.actions.loadSuccess({ list: byId(...pins) })
const pinned = (...pins: PinRecord[]) => pinnedList.actions.loadSuccess({ list: byId(...pins) })

it('each pin stands in the list of its level, whichever list it came with', () => {
  // Both lists are filled by their own pages here: a and b at level 1, c at level 2.
  const first = [auto(pin('a', AUTO_PINNED), pin('b', AUTO_PINNED)), pinned(pin('c', PINNED))]
  expect(idsIn(run(...first))).toEqual([['a', 'b'], ['c']])
  // The automatic list now brings a at level 2 and b at level 0. So a moves over and stands behind
  // c, and b is left in neither list.
  expect(idsIn(run(...first, auto(pin('a', PINNED), pin('b', NONE))))).toEqual([[], ['c', 'a']])
  // A null takes a pin only out of the list that brought it. The pinned list says null for a and
  // c, so c goes while a stays in the automatic list.
  const gone = pinnedList.actions.loadSuccess({ list: { a: null, c: null } })
  expect(idsIn(run(...first, gone))).toEqual([['a', 'b'], []])
})

it('a pin on its way stands in its new list, and goes back when the server refuses', () => {
  const start = auto(pin('a', AUTO_PINNED))
  const press = togglePin({ id: 'a', priority: PINNED })
  // A refusal carries the level to go back to, not the one that was asked for.
  const refused = togglePinError({ id: 'a', priority: AUTO_PINNED })
  const moving = run(start, press)
  expect(idsIn(moving)).toEqual([[], ['a']])
  expect(moving.pinnedPriorities.list.a).toMatchObject({ priority: PINNED, isToggling: true })
  // Equality with the plain pin shows that the toggling mark is gone too.
  expect(run(start, press, refused).autoPriorities.list.a).toEqual(pin('a', AUTO_PINNED))

  // A sync that was answered before the change brings the pin back into its old list.
  const sync = autoList.actions.syncListSuccess({
    list: byId(pin('a', AUTO_PINNED)),
    isFiltered: false,
    currentPage: 0,
    hasMore: false,
    total: 1,
  })
  // After the sync, a stands in both lists. The refusal then drops the moving copy and keeps the
  // one that the sync brought.
  expect(idsIn(run(start, press, sync, refused))).toEqual([['a'], []])
})

it('what the server tells of a record shows on its pin', () => {
  // The record is found by the id of the target, t1, which differs from the id of the pin, a.
  const start = auto(pin('a', AUTO_PINNED, { id: 't1' }), pin('b', AUTO_PINNED, { id: 't2' }))
  // The status is spread in because TypeScript would check a property written out directly against
  // the declared type.
  const { list } = run(start, tellRecord({ id: 't1', ...{ status: 'submitted' } })).autoPriorities
  expect(list).toMatchObject({ a: { target: { name: 'a', status: 'submitted' } } })
  expect(list.b?.target).not.toHaveProperty('status')
})

it('a sweep takes what is done, or leaves all as it was', () => {
  const done = pin('a', AUTO_PINNED, { status: 'approved' })
  const start = [auto(done, pin('b', AUTO_PINNED)), pinned(pin('c', PINNED)), sweepList()]
  // A sweep in progress marks the pins that stay with an explicit false.
  expect(run(...start).autoPriorities.list).toMatchObject({
    a: { isDeleting: true },
    b: { isDeleting: false },
  })
  expect(idsIn(run(...start, sweepListSuccess()))).toEqual([['b'], ['c']])
  // After a failure the mark is removed, not set to false, so the pin equals the one that was
  // loaded.
  expect(run(...start, sweepListError({ err: {} })).autoPriorities.list.a).toEqual(done)
})

it('pins are listed by when their work was done or has to be', () => {
  // Months count from zero, so this is noon on 5 March in local time.
  const noon = new Date(2019, 2, 5, 12).getTime()
  // The sorting dates run from early to late: 'done' was submitted 1e9 ms, about eleven and a half
  // days, before noon; the afternoon pin is due two hours after noon, at 14:00; the pin without
  // `useTime` counts until the day is over; the project was updated 1e9 ms after noon.
  const pins = [
    pin('undated', PINNED),
    pin('by the end of the day', PINNED, { scheduled: noon }),
    pin('in the afternoon', PINNED, { scheduled: noon + 7_200_000, useTime: true }),
    pin('done', PINNED, { status: 'approved', submittedOn: noon - 1e9, scheduled: noon }),
    pin('project', PINNED, { collection: 'projects', lastUpdated: noon + 1e9 }),
  ]
  const { applySortOptions } = pinnedList.options
  const sorted = applySortOptions?.([...pins], { currentMethod: 'descending', property: 'date' })
  expect(sorted?.map(({ id }) => id)).toEqual([
    'done',
    'in the afternoon',
    'by the end of the day',
    'project',
    'undated',
  ])
  // A schedule of 0 counts as no date, not as the start of 1970.
  expect(getSortingDate(pin('x', PINNED, { scheduled: 0 }))).toBeUndefined()
})

// Each word has to be found, in the name or in the parent's name: 'bolt' is in 'Bolts' and 'north'
// in 'Northern approach', but 'south' is in neither. The other rows switch off one thing at a
// time. The pin has no status, assignee or date, so it is hidden when pending or unassigned work
// is left out, or when a date is asked for.
it.each([
  ['bolt north', {}, true],
  ['bolt south', {}, false],
  ['', { status: { ...defaultFilterOptions.status, pending: false } }, false],
  ['', { user: { assignedToAny: true, assignedToNone: false } }, false],
  ['', { dateRange: { useAfter: true, useBefore: false, afterDate: 1 } }, false],
])('the words "%s" and the options %j show a pin: %s', (filter, options, isShown) => {
  const model = { ...pin('Bolts', PINNED), metadata: { parentName: 'Northern approach' } }
  const filterOptions = { ...defaultFilterOptions, ...options }
  expect(isVisible(model, { filter, filterOptions })).toBe(isShown)
})
