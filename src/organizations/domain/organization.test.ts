/*
 * Tests the organization and membership classes, built by a real injector, with the backend
 * replaced by two mocks: `addTask` takes the queued commands and `requestWithAuth` the REST calls.
 * One organization is shared by several tests, while recorded calls and the signed-in user are set
 * anew before each.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ownChange$ } from '~/core-utilities/own-changes'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { domainMixinsModule } from '~/domain/entities/mixins'
import { buildTestInjector } from '~/domain/entities/test-injector'
import { organizationRecordsModule } from '.'

/**
 * The rest parameter gives the recorded calls a type whose arguments can be read by index.
 */
const addTask = vi.fn(async (..._task: unknown[]) => ({ statusCode: 200 }))
const requestWithAuth = vi.fn()
const { get } = buildTestInjector({
  modules: [domainMixinsModule, organizationRecordsModule],
  services: { FirebaseQueueService: { addTask }, fetchUtils: { requestWithAuth } },
})
const Organization = get('OrganizationDomain')
/**
 * With `avc` 10 the avatar has its colour from the start; 14, further down, is the case where one
 * has to be given.
 */
const organization = new Organization({ $id: 'o1', name: 'orlin', avc: 10 })

beforeEach(() => {
  // Forgets the recorded calls but keeps the implementation of `addTask`, so counts start from
  // zero.
  vi.clearAllMocks()
  provideSignedInUserId(() => 'me')
})

describe('an organization', () => {
  it('changes a role and invites by commands of the signed-in member', () => {
    organization.changeRole('u1', 'admin')
    organization.sendInvite('Ada', 'ada@example.com')
    // Compares the first two arguments only; the `map` drops whatever else is passed.
    expect(addTask.mock.calls.map(([command, userId]) => [command, userId])).toEqual([
      [
        {
          method: 'organizations/roles/change',
          organization: 'o1',
          targetUser: 'u1',
          role: 'admin',
        },
        'me',
      ],
      [
        {
          method: 'organization_invite',
          organization: 'o1',
          inviteeName: 'Ada',
          email: 'ada@example.com',
        },
        'me',
      ],
    ])
  })

  // The id `a/b` must arrive as `a%2Fb`, or its slash would start a new path segment. An undefined
  // flag adds no query at all.
  it.each([
    [undefined, /\/api\/organizations\/o1\/members\/a%2Fb$/],
    [true, /\/api\/organizations\/o1\/members\/a%2Fb\?deleteAlias=true$/],
  ])('removes a member with the flag %s, and has the lists look at once', async (flag, url) => {
    const onChange = vi.fn()
    // Subscribed before the removal, so that a notice sent during it is caught.
    const watch = ownChange$.subscribe(onChange)
    await organization.removeUser('a/b', flag)
    watch.unsubscribe()
    expect(onChange).toHaveBeenCalledOnce()
    expect(requestWithAuth).toHaveBeenCalledWith(
      expect.stringMatching(url),
      expect.objectContaining({ method: 'DELETE' }),
    )
  })

  it('has a letter and its colours for an avatar', () => {
    expect([
      organization.getAvatarInitials(),
      organization.getAvatarColor(),
      organization.getAvatarFontColor(),
    ]).toEqual(['O', '#f5e559', '#565339'])
  })

  it('gets a colour when it has none, which is no edit and is kept by the server', () => {
    const legacy = new Organization({ $id: 'o2', name: 'Old', avc: 14 })
    const color = legacy.getAvatarColor()
    // An update that brings no colour must neither lose the one just given nor make the record
    // dirty.
    legacy.$update({ name: 'Old' })
    expect([legacy.getAvatarColor(), legacy.$isDirty()]).toEqual([color, false])
    // The colour was read twice, but only the first read had to choose and send one.
    expect(addTask).toHaveBeenCalledOnce()
    expect(addTask.mock.calls[0]?.[0]).toMatchObject({
      method: 'avatars/legacy/color',
      collection: 'organizations',
      id: 'o2',
      avc: legacy.avc,
    })
  })

  it('shows a member by the role, or as inactive', () => {
    const role = { id: 'admin', collection: '_roles' }
    const Member = get('OrgMemberDomain')
    // Both members have the same role, so `isActive` alone makes the difference.
    expect([true, false].map((isActive) => String(new Member({ isActive, role })))).toEqual([
      'admin',
      'Inactive',
    ])
  })
})
