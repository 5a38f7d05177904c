/*
 * Follows one dropdown from before its first press until after its end, against a test list and a
 * mocked server. It checks the actions sent as well as the properties that come out, since the
 * order of the actions is part of what is promised.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { sendHttpRequest } from '~/platform/http-client'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { json, type Row, row, runList } from '~/state/lists/test-list'
import { createReduxDropdownList, type ReduxDropdownListProps } from '.'

vi.mock('~/platform/http-client')

beforeEach(() => {
  vi.useFakeTimers()
  const page = { list: [row('a', 'Ann'), row('b', 'Bea')], hasMore: false, total: 2 }
  vi.mocked(sendHttpRequest).mockImplementation(() => json(page))
})
afterEach(() => void vi.useRealTimers())

it('asks for nothing before the first press; then starts its list, and clears the filter at each', async () => {
  const list = runList({ useAutoFilter: true })
  const props$ = new BehaviorSubject({ orgId: 'o1' })
  const { dropdownProps$ } = createReduxDropdownList({
    listProp: 'contacts',
    getParentId: ({ orgId }) => orgId,
    getLabel: ({ name }: Row) => name,
    reduxList: list,
    options: applyDefaultReduxListComponentOptions(list.options),
    state$: list.state$ as never,
    dispatch: list.dispatch,
    props$,
  })
  let contacts = {} as ReduxDropdownListProps<Row>
  const subscription = dropdownProps$.subscribe((props) => {
    contacts = props.contacts
  })
  // Empties the record as it reads it, so each call gives only what was sent since the last. Other
  // action types are left out.
  const sent = () =>
    list.dispatched
      .splice(0)
      .filter(({ type }) => /(INIT_LIST|DESTROY_LIST|AUTO_FILTER)$/.test(type))
      .map(({ type, payload, meta }) => [type.replace('@@people/', ''), payload, meta])

  // Time for a delayed request to show itself, if there were one.
  vi.advanceTimersByTime(1000)
  expect(list.dispatched).toEqual([])
  expect(contacts.options).toEqual([])

  contacts.onFocus()
  // The list must be started before its filter is cleared, and both under the same parent.
  const clearing = ['AUTO_FILTER', { filter: '' }, { parentId: 'o1' }]
  expect(sent()).toEqual([['INIT_LIST', { parentId: 'o1' }, undefined], clearing])
  await vi.advanceTimersByTimeAsync(1000)
  expect(contacts.options.map(({ label }) => label)).toEqual(['Ann', 'Bea'])
  expect(contacts).toMatchObject({ mode: 'success', total: 2 })

  // The list already runs, so a second press only clears the filter.
  contacts.onFocus()
  expect(sent()).toEqual([clearing])
  props$.complete()
  subscription.unsubscribe()
  // A press after the end must send no filter; only the list's own farewell is left.
  contacts.onFocus()
  await null
  expect(sent().map(([name]) => name)).toEqual(['DESTROY_LIST'])
})
