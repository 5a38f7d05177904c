/*
 * Draws `PersonItem` against a made-up service and checks whose name and role appear for a plain
 * contact, a profile with a person behind it, failing look-ups and an unknown id.
 */
import { of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { find, openPage, pass } from '~/core-components/test-components'
import { PersonItem } from './person-item'

const { draw } = openPage()

const person = (name: string, getUser?: () => Promise<object>) => {
  // The key `aliasFor` is there even though it is null, because the item tests for it with `in`;
  // without it no role would be drawn.
  const record: object = {
    $class: {},
    name,
    role: `Role of ${name}`,
    aliasFor: null,
    isUser: () => false,
    toString: () => name,
    getAvatarInitials: () => name[0],
    getAvatarColor: () => '#fff',
    getAvatarFontColor: () => '#000',
    // Has an id only where `getUser` is given, so only `profile` and `lonely` lead on to a second
    // record.
    $getLink: (field: string) => ({ id: field === 'aliasFor' && getUser ? 'user' : null }),
    $getDomainLink: getUser,
    $observe: () => of(record),
  }
  return record
}

const people: Record<string, () => Promise<object>> = {
  contact: async () => person('Cy'),
  profile: async () => person('Al', async () => person('Alma')),
  lonely: async () => person('Bo', () => Promise.reject(new Error('refused'))),
  late: vi
    .fn()
    .mockRejectedValueOnce(new Error('The session is being renewed'))
    .mockResolvedValue(person('Di')),
  slow: () => new Promise((resolve) => setTimeout(resolve, 500, person('Slow'))),
}
PersonItem.dependencies = {
  PersonnelService: {
    // An id that is not in `people`, such as `nobody`, gives null, and the placeholder stays.
    getPersonAsync: async (id?: string) => people[id ?? '']?.() ?? null,
  } as never,
}

it.each([
  ['contact', 'CyRole of Cy'],
  ['profile', 'AlmaRole of Alma'],
  ['lonely', 'BoRole of Bo'],
  ['late', 'DiRole of Di'],
  ['nobody', 'Somebody'],
])('shows for a %s "%s"', async (id, text) => {
  // Starts with somebody else, whose answer takes 500 ms. The wait of 6000 outlasts it and leaves
  // room for the second try of `late`, so a reply for the old id would show up as `Slow`.
  await draw(<PersonItem modelId="slow" namePlaceholder="Somebody" />)
  await draw(<PersonItem modelId={id} namePlaceholder="Somebody" />)
  await pass(6000)
  expect(find('.SimplePeopleItem__name').textContent).toBe(text)
})
