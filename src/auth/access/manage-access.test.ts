/*
 * Drives the dialog's controller directly, without its template, against the sample app's server.
 * The app starts once for the whole run, while each test gets a controller on a scope of its own.
 * Most tests write records to the server or call the controller, then wait with `eventually` until
 * the new state has come back through the app's services. The hooks don't reset the server, so
 * what one test writes is still there for the next.
 */
import angular from 'angular'
import { BehaviorSubject } from 'rxjs'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationProfileToModel, assignOrganizationToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { permissionsModule } from '~/auth/permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { NO_DATA } from '~/core-components/page/view-states'
import { eventually } from '~/domain/realtime/test-client'
import type { Services } from '~/platform/services'
import { ManageAccessModalController } from './manage-access-modal-controller'
import { buildRoleChanges } from './role-changes'

const scopes = angular.module('test.scopes', []).run(provideSubscribeOnScope).name
/**
 * Agrees unless a test queues a refusal. Clearing the mocks before each test drops the recorded
 * calls but keeps this answer.
 */
const $popup = { confirm: vi.fn(async () => true) }
/**
 * Gives keys back as texts, so expectations can name the message key instead of a sentence.
 */
const $translate = { text: (key: string) => key, instant: (key: string) => key }
const report = vi.fn()

let app: SampleApp
let project: string
let profile: string
let dialog: ManageAccessModalController

beforeAll(async () => {
  app = await startSampleApp('power_user', permissionsModule, scopes)
  project = app.idOf('projects', 'Near miss at Morecambe pier')
  // The aliases are keyed by profile id, and the first key serves as the signed-in member's
  // profile.
  const aliases = app.server.read(`personnel-meta/${app.userId}/links/aliases`)
  profile = Object.keys(aliases as object)[0] as string

  // The model needs the organization and the member's profile in it before the first controller is
  // built.
  const { dispatch } = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  dispatch(assignOrganizationProfileToModel(await app.get('PersonDomain').$get(profile)))
  // Vitest calls a function that `beforeAll` returns once the tests of the file are done.
  return app.stop
})

/** Gives the signed-in member, Priya, a role in the project. */
const join = (roleId: string) => {
  const role = { id: roleId, collection: '_roles' }
  const links = `projects-meta/${project}/links`
  // One write covers both lists, as the same role is kept by user id in one and by profile id in
  // the other.
  app.server.write({
    [`${links}/members/${app.userId}`]: { isActive: true, role },
    [`${links}/members-personnel/${profile}`]: { role },
  })
}

/**
 * The own `report` shadows the method of the class, so `change` calls the mock through `this`.
 * That is why the notification service can be an empty object. The connection is a parameter so
 * that a test can control when the network appears.
 */
const open = (
  $scope: angular.IScope,
  id: string,
  connection = app.get('FirebaseConnectionService'),
) =>
  new ManageAccessModalController(
    $scope,
    { hide: vi.fn(), cancel: vi.fn(), isOnTop: () => true },
    app.get('$ngRedux'),
    app.get('$permissions'),
    app.get('rxPermissionsService'),
    Object.assign(
      buildRoleChanges(app.get('$q'), $popup as never, $translate as never, {} as never),
      { report },
    ),
    {} as Services['selectorsService'],
    connection,
    { showI18nMessage: vi.fn() } as never,
    { id, collection: 'projects' },
  )

// The returned function runs after the test and destroys the scope, so that an old controller
// doesn't go on following the server.
beforeEach(() => {
  vi.clearAllMocks()
  const $scope = app.get('$rootScope').$new(true)
  dialog = open($scope, project)
  return () => $scope.$destroy()
})

/**
 * Matches the start of the name as the member prints it. Somebody not loaded yet throws, just like
 * a failed expectation, so `eventually` can wait for them too.
 */
const find = (name: string) => {
  const found = dialog.people?.find(({ member }) => String(member).startsWith(name))
  if (!found) throw new Error(`${name} is not among the people`)
  return found
}

/** Whose role the member may change: of the owner, an admin, and their own. */
const editable = () => ['Ines', 'Tomas', 'Priya'].map((name) => dialog.canEdit(find(name)))

// Each row answers for Ines, Tomas and Priya in turn. An admin gets [false, true, true]: not the
// owner, but another admin and themselves. An owner may change another owner, yet not their own
// role.
it.each([
  ['user', [false, false, false]],
  ['admin', [false, true, true]],
  ['owner', [true, true, false]],
])('lets a member who is %s there change roles up to their own', async (roleId, expected) => {
  join(roleId)
  await eventually(() => expect(editable()).toEqual(expected))
})

it('follows what the role in the organization allows', async () => {
  // The role in the project stays `user` throughout, so the switch from true to false comes from
  // the organization's role alone.
  join('user')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  const role = `organizations-meta/${organization}/links/members/${app.userId}/role/id`
  for (const [roleId, canEditAccess] of Object.entries({ admin: true, power_user: false })) {
    app.server.write({ [role]: roleId })
    await eventually(() => expect(dialog.permissions.canEditAccess).toBe(canEditAccess))
  }
})

it('shows a new role when the server has taken it', async () => {
  join('admin')
  await eventually(() => expect(find('Jonah').roleId).toBe('user'))
  // Only the first question is refused, so `power_user` is not sent. That also clears the pending
  // entry, without which the second call would give up at once. The second question gets the
  // default yes.
  $popup.confirm.mockResolvedValueOnce(false)
  await dialog.promptUpdate(find('Jonah').member, 'power_user')
  await dialog.promptUpdate(find('Jonah').member, 'admin')
  await eventually(() => expect(find('Jonah').roleId).toBe('admin'))
  expect(report).not.toHaveBeenCalled()
})

it('tells what the server refuses, and shows the role that the member still has', async () => {
  join('admin')
  // Waits until the role as admin counts, so that the refusals below meet a member with known
  // rights.
  await eventually(() => expect(editable()).toEqual([false, true, true]))
  await dialog.promptUpdate(find('Tomas').member, 'owner')
  // `change` deletes the pending entry before its promise settles, so right after the wait the map
  // is empty and the list shows the record's role again.
  expect([dialog.changes, find('Tomas').roleId]).toEqual([{}, 'admin'])
  const names = { profile: 'Tomas Berg', name: 'Near miss at Morecambe pier' }
  expect(report).toHaveBeenLastCalledWith('default.roles.change.error', {
    ...names,
    role: 'organizations.roles.owner.label',
  })

  // An admin can't remove the owner either. This message names no role, and the comparison would
  // fail on an extra one.
  await dialog.removeMember(find('Ines').member)
  expect(report).toHaveBeenLastCalledWith('default.roles.remove.error', {
    ...names,
    profile: 'Ines Okafor',
  })
})

it('gives teams access and takes it from them', async () => {
  join('admin')
  await eventually(() => expect(dialog.teams).toHaveLength(2))
  const team = await app.get('TeamDomain').$get(app.idOf('teams', 'North crew'))
  dialog.toAdd = { target: team, role: 'admin' }
  // Not awaited yet, so the next line sees the state while the request is under way: the button is
  // hidden.
  const adding = dialog.addMember()
  expect(dialog.showAddButton()).toBe(false)
  await adding
  // Success empties the target and puts the role back to `user`.
  expect(dialog.toAdd).toEqual({ role: 'user' })
  // The team had no role before, and `change` asks only when there is a former one.
  expect($popup.confirm).not.toHaveBeenCalled()
  // The team must be listed before the second try, or it would still count as having no role.
  await eventually(() => expect(dialog.teams).toHaveLength(3))
  // Whoever has access already gets another role, which is asked about.
  dialog.toAdd = { target: team, role: 'user' }
  // After a refusal the form keeps its target, and the team keeps the role `admin`.
  $popup.confirm.mockResolvedValueOnce(false)
  await dialog.addMember()
  expect([
    dialog.toAdd.target,
    dialog.teams?.find(({ member }) => member === team)?.roleId,
  ]).toEqual([team, 'admin'])
  await dialog.removeMember(team ?? undefined)
  await eventually(() => expect(dialog.teams).toHaveLength(2))
})

it('follows whether the project is private', async () => {
  await eventually(() => expect(dialog.isPrivate).toBe(true))
  app.server.write({ [`projects/${project}/isPrivate`]: false })
  await eventually(() => expect(dialog.isPrivate).toBe(false))
})

it('finds a project that the device lacks once there is a network', async () => {
  const connection = app.get('FirebaseConnectionService')
  const isOnline = vi.spyOn(connection, 'online', 'get').mockReturnValue(false)
  const online$ = new BehaviorSubject(false)
  const $scope = app.get('$rootScope').$new(true)
  const found = open($scope, app.idOf('projects', 'Site 2 access road'), { ...connection, online$ })
  // An observer on the stream shows that the controller is waiting for the network. Going online
  // sooner would not test the wait.
  await vi.waitFor(() => expect(online$.observed).toBe(true))
  // The getter is restored before the stream emits, so whoever reads `online` in response no
  // longer gets the mocked false.
  isOnline.mockRestore()
  online$.next(true)
  await eventually(() => expect(found.isPrivate).toBe(false))

  // With a network, an id that has no record ends in the empty state instead of waiting on.
  const gone = open($scope, 'gone')
  await eventually(() => expect(gone.loadingMode).toBe(NO_DATA))
  $scope.$destroy()
})
