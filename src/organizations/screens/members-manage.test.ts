/*
 * Tests the controller against the sample company and its test server, with only the store, the
 * dialogs and the toasts replaced. The server starts once for all tests, so what one test writes
 * is there for the next; tests that change the signed-in user's role therefore put it back. Each
 * test gets a new page, and mostly begins with `find`, which chooses the company and waits for a
 * person to be listed. Changes travel through the server, which is why results are polled with
 * `eventually`.
 */
import { BehaviorSubject } from 'rxjs'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { animatedStateGo } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { buildRoleChanges } from '~/auth/access/role-changes'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { getApiToken } from '~/core-utilities/rest-access'
import { eventually } from '~/domain/realtime/test-client'
import type { PeopleRecord } from '~/personnel/people-record'
import { ViewMode } from '~/state/enums'
import { MembersManageController } from './members-manage-controller'
import { type AdminScreens, startAdminScreens } from './test-screens'

// Keeps the rest of the module and replaces only the question about conflicts, which a test
// answers itself. Vitest moves this call above the imports, so the controller's dependencies get
// the replacement too.
vi.mock('~/core-components/entry/conflicts', async (load) => ({
  ...(await load<object>()),
  settleConflicts: vi.fn(),
}))

let app: AdminScreens
let page: MembersManageController

/** As the server lists the people of the sample company. */
let list: Record<string, PeopleRecord>

/**
 * Just the parts of the state that matter here: the chosen organization, and its people as already
 * loaded.
 */
const inOrganization = (id: string) => ({
  model: { observables: { organization: { id } } },
  personnel: { organizationPeople: { init: true, parentId: id, mode: ViewMode.SUCCESS, list } },
})
/**
 * Made before `beforeAll` has filled `list`, so this first state has no people yet; later ones are
 * built when a test sends them. As a `BehaviorSubject` it also hands each new page the state that
 * the test before has left.
 */
const state$ = new BehaviorSubject(inOrganization(''))
const dispatch = vi.fn()
/**
 * Stands where role changes report their failures, so that a test can read the arguments.
 */
const report = vi.fn()

// The function returned at the end is run by Vitest after the last test and stops the app.
beforeAll(async () => {
  app = await startAdminScreens()
  const path = `organizations/${app.organization.$id}/people?page=0&pageSize=500`
  const headers = { Authorization: `Bearer ${getApiToken()}` }
  const people = await (await fetch(`${app.server.url}/api/${path}`, { headers })).json()
  // The store keeps people by their ids, while the server sends an array.
  list = Object.fromEntries(people.list.map((person: PeopleRecord) => [person.id, person]))
  return app.stop
})

beforeEach(() => {
  // Forgets the calls but not the implementations, so the popup goes on answering yes.
  vi.clearAllMocks()
  const $scope = app.newScope()
  // The empty objects stand for the modal and the context menu, which no test here opens.
  page = new MembersManageController(
    $scope,
    { state$, dispatch } as never,
    app.get('$permissions'),
    { showI18nMessage: app.showI18nMessage } as never,
    {} as never,
    app.$popup as never,
    app.$translate,
    {} as never,
    Object.assign(
      buildRoleChanges(app.get('$q'), app.$popup as never, app.$translate, {} as never),
      {
        report,
      },
    ),
    app.get('OrganizationDomain'),
  )
  return () => $scope.$destroy()
})

/** Opens the sample company, and gives its user of that first name. */
const find = async (name: string) => {
  state$.next(inOrganization(app.organization.$id))
  // Users and memberships come from separate streams, so a person may be listed before the role is
  // known. Waiting for both keeps tests from acting on half of the data.
  return eventually(() => {
    const user = page.users.find((person) => person.name?.startsWith(name))
    if (!user || !page.roleOf(page.userIdOf(user))) throw new Error(`${name} is not listed`)
    return user
  })
}

it('shows the organization that was chosen last, to those who may manage its members', async () => {
  await find('Ines')
  const names = page.users.map((user) => user.name)
  expect(['Jonah Whitfield', 'Aiko Tanabe'].map((name) => names.includes(name))).toEqual([
    true,
    false,
  ])
  // Neither a message nor a change of screen, as this admin may manage the members here.
  expect([app.showI18nMessage, dispatch].map((mock) => mock.mock.calls.length)).toEqual([0, 0])

  // The same user may not manage this organization, so the page has to leave and say why.
  state$.next(inOrganization(app.idOf('organizations', 'Bay Rescue Volunteers')))
  await eventually(() => expect(dispatch).toHaveBeenCalledOnce())
  expect(dispatch.mock.lastCall?.[0]).toMatchObject({
    type: animatedStateGo.TYPE,
    payload: { state: navStates.orgsList },
  })
  expect(app.showI18nMessage.mock.lastCall?.[0]).toMatchObject({
    messageId: 'view.permission.denied.message',
  })
})

it('waits on a dead line for an organization that the device does not know', async () => {
  const known = app.organization.$id
  // The same records under an id that the app has never read, so nothing about it can come from
  // what is already loaded.
  const copies = ['organizations', 'organizations-meta'].map((collection) => [
    `${collection}/unknown`,
    app.server.read(`${collection}/${known}`),
  ])
  app.server.write(Object.fromEntries(copies))
  // Only what `online` reports is faked; it is restored even if the expectation fails.
  const line = vi.spyOn(app.get('FirebaseConnectionService'), 'online', 'get')
  line.mockReturnValue(false)
  onTestFinished(() => void line.mockRestore())
  state$.next(inOrganization('unknown'))
  await eventually(() => expect(page.organization?.$id).toBe('unknown'))
})

it('is left by a member who may no longer manage the others', async () => {
  await find('Ines')
  const role = `organizations-meta/${app.organization.$id}/links/members/${app.userId}/role/id`
  // Kept so that the tests after this one find their admin again.
  const former = app.server.read(role)
  app.server.write({ [role]: 'user' })
  await eventually(() => expect(dispatch).toHaveBeenCalledOnce())
  app.server.write({ [role]: former })
})

// The answers are for Ines, Tomas and Priya. Ines is an owner, so only another owner may change
// her role; Tomas is the signed-in user and may never change his own; Priya can be changed by
// both.
it.each([
  ['admin', [false, false, true]],
  ['owner', [true, false, true]],
])('lets an %s change the roles that they may', async (role, expected) => {
  const membership = `organizations-meta/${app.organization.$id}/links/members/${app.userId}`
  app.server.write({ [`${membership}/role/id`]: role })
  const users = await Promise.all(['Ines', 'Tomas', 'Priya'].map(find))
  // The new role of the signed-in user reaches the page only after a moment.
  await eventually(() =>
    expect(users.map((user) => page.canEdit(page.userIdOf(user)))).toEqual(expected),
  )
  app.server.write({ [`${membership}/role/id`]: 'admin' })
})

it('shows another role only once the server has taken it, and tells when it does not', async () => {
  const jonah = await find('Jonah')
  const shown = () => page.roleOf(page.userIdOf(jonah))
  // Answers only the first question with no, so that change is never sent. The second gets the
  // usual yes but fails, as an admin can't make somebody an owner. Both leave the role at `user`,
  // and just the failure is reported.
  app.$popup.confirm.mockResolvedValueOnce(false)
  await page.promptUpdate(jonah, 'power_user')
  await page.promptUpdate(jonah, 'owner')
  expect([shown(), page.changes]).toEqual(['user', {}])
  expect(report).toHaveBeenCalledExactlyOnceWith('organizations.roles.change.error', {
    profile: 'Jonah Whitfield',
    role: 'Owner',
  })
  // No row waits for another.
  await Promise.all([
    page.promptUpdate(jonah, 'power_user'),
    page.promptUpdate(await find('Priya'), 'user'),
  ])
  await eventually(() => expect(shown()).toBe('power_user'))
  await eventually(async () => expect(page.roleOf(page.userIdOf(await find('Priya')))).toBe('user'))
})

it('asks about the role that a colleague has given while the question was read', async () => {
  const jonah = await find('Jonah')
  const userId = page.userIdOf(jonah)
  // Still calls the real method; it is watched to prove that nothing was sent.
  const give = vi.spyOn(app.organization, 'changeRole')
  // Plays the colleague: the other role is written while the question is open, and yes is answered
  // only after the page has seen it. A role remembered from before the question would hide this
  // conflict.
  app.$popup.confirm.mockImplementationOnce(async () => {
    const membership = `organizations-meta/${app.organization.$id}/links/members/${userId}`
    app.server.write({ [`${membership}/role/id`]: 'admin' })
    await eventually(() => expect(page.roleOf(userId)).toBe('admin'))
    return true
  })
  // Chooses the colleague's role, so the user's own choice has to be dropped without a request.
  vi.mocked(settleConflicts).mockResolvedValueOnce(['theirs'])
  await page.promptUpdate(jonah, 'read_only_all')
  expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
    { label: { text: 'Jonah Whitfield' }, mine: 'Read Only - All', theirs: 'Admin' },
  ])
  expect([give.mock.calls, page.changes]).toEqual([[], {}])
})

it('says why nobody was removed', async () => {
  const [tomas, ines] = [await find('Tomas'), await find('Ines')]
  // Meant for Ines: Tomas is the signed-in user, and his removal ends before the server is asked.
  // Hence the message about oneself comes first, and the one about the permission second.
  vi.spyOn(app.organization, 'removeUser').mockRejectedValueOnce({ status: 403 } as never)
  await page.removeUser(tomas)
  await page.removeUser(ines)
  expect(app.showI18nMessage.mock.calls.map(([{ messageId }]) => messageId)).toEqual([
    'organizations.user.remove.self.message',
    'failure.permission.message',
  ])
})

it('sends an invitation again, withdraws it and then deletes it', async () => {
  await find('Ines')
  // An invitation turns into the name of the invited person as a string.
  const isNoor = (invite: object) => String(invite) === 'Noor Haddad'
  const noor = await eventually(() => {
    const invite = page.invites.find(isNoor)
    if (!invite) throw new Error('There is no invitation')
    return invite
  })
  // Reads the status each time, as the same object changes when the invitation is withdrawn.
  const names = () => page.actionsOf(noor).map(({ name }) => name)
  expect(names()).toEqual(['edit', 'resend', 'cancel'])
  await page.resend(noor)
  expect(app.showI18nMessage.mock.lastCall?.[0]).toMatchObject({
    messageId: 'invites.create.success.message',
    messageParams: { recipient: 'Noor Haddad' },
  })
  // The first attempt is refused in the popup and must change nothing; the second gets the default
  // yes.
  app.$popup.confirm.mockResolvedValueOnce(false)
  await page.cancel(noor)
  expect(noor.status).toBe('email_sent')
  await page.cancel(noor)
  await eventually(() => expect(names()).toEqual(['deleteInvite']))
  expect(app.$popup.confirm.mock.lastCall).toMatchObject([
    { template: expect.stringContaining('cancel the invite to<br/>Noor Haddad?') },
  ])
  await page.deleteInvite(noor)
  await eventually(() => expect(page.invites.some(isNoor)).toBe(false))
})
