/*
 * Checks the initials, the presence dot and the click reports of `PeopleItem` as they appear in
 * the drawn page.
 */
import { expect, it, vi } from 'vitest'
import { click, find, openPage, pass } from '~/core-components/test-components'
import type { PeopleRecord } from '~/personnel/people-record'
import { getInitials, PeopleItem } from '.'

const { draw } = openPage()
const MINUTE = 60_000

const ann: PeopleRecord = { id: 'a', collection: 'personnel', name: 'ann lee', role: 'Rigger' }
/**
 * Keeps just the state words of the avatar's classes. `Avatar online-icon online-icon-available
 * pulse` becomes ` available pulse`; the space in front is the one left between the two removed
 * parts.
 */
const dot = () => find('.Avatar').className.replace(/Avatar ?|online-icon-?/g, '')

it.each([
  ['teams', 'crew one', 'C'],
  ['personnel', '', '-'],
  ['organizations', null, '-'],
  ['projects', 'Site', undefined],
])('a record of %s called "%s" has the initials %s', (collection, name, initials) => {
  expect(getInitials(collection, name)).toBe(initials)
})

it('tells by itself that a user has gone, and shows no dot for others', async () => {
  // Last online four minutes ago: one second later the user still counts as available, and after
  // two more minutes, at 6:01, no longer. No new props arrive in between, so the hook has to
  // notice it.
  const user = {
    ...ann,
    user: { id: 'u', collection: 'users' },
    lastOnline: Date.now() - 4 * MINUTE,
    lastSeen: Date.now() - 4 * MINUTE,
  }
  await draw(<PeopleItem model={user} />)
  expect(dot()).toBe(' available pulse')
  await pass(1000)
  expect(dot()).toBe(' available')
  await pass(2 * MINUTE)
  expect(dot()).toBe('')
  // The new key mounts a fresh item, so no dot state of the user before can remain.
  await draw(<PeopleItem key="contact" model={ann} />)
  // The text runs together from the initial `A`, the name `ann lee` and the role `Rigger`.
  expect([find('.Avatar').className, find('.PeopleItem').textContent]).toEqual([
    'Avatar',
    'Aann leeRigger',
  ])
})

it('reports what it was given: a record, nobody, or the option that holds the record', async () => {
  const onClick = vi.fn()
  const option = { value: ann, label: 'Ann' }
  await draw(<PeopleItem model={ann} onClick={onClick} />)
  await click('.PeopleItem')
  await draw(<PeopleItem model={null} nullLabel="personnel.select.null.label" onClick={onClick} />)
  // The dash is what `getInitials` gives without a name; the label follows it.
  expect(find('.PeopleItem').textContent).toBe('-No one')
  await click('.PeopleItem')
  await draw(<PeopleItem isOption isSimple model={option} onClick={onClick} />)
  await click('.SimplePeopleItem')
  expect(onClick.mock.calls.map(([, model]) => model)).toEqual([ann, null, option])
})
