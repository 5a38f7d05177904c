/*
 * Runs the module in a sample app against a test server and checks one-time answers, the upkeep of
 * access lists and the states that a screen receives. The tests write roles, privacy, status and
 * versions to the server and then look at what the services make of them. App and server are
 * started once and shared, so what one test writes is still there for the next, and the order of
 * the tests matters.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { eventually } from '~/domain/realtime/test-client'
import { permissionsModule } from '.'
import { projectPermissions$ } from './component-permissions'
import type { RoleData } from './role-data'

let app: SampleApp
let organization: string
let open: string
let secret: string

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule)
  organization = app.idOf('organizations', 'Calder Valley Field Services')
  open = app.idOf('projects', 'Site 2 access road')
  secret = app.idOf('projects', 'Tender for the southern dales')
  // Vitest runs a function returned from beforeAll as the cleanup after the last test.
  return app.stop
})

/**
 * Writes the same entry that MemberRoles reads for the signed-in member. With isActive false the
 * entry and its role stay, but must no longer give rights.
 */
const join = (collection: string, id: string, role: string, isActive = true) =>
  app.server.write({
    [`${collection}-meta/${id}/links/members/${app.userId}`]: {
      isActive,
      role: { id: role, collection: '_roles' },
    },
  })

describe('a check', () => {
  const mayEdit = (project: string) =>
    app.get('$permissions').checkProjectPermission(project, 'project_data_edit')

  it('asks the organization for a public project, and only its members for a private one', async () => {
    // The private project gives false although the organization's role allows the edit in the
    // public one. For the last id no record is found, and the check turns that rejection into
    // false.
    expect([await mayEdit(open), await mayEdit(secret), await mayEdit('none')]).toEqual([
      true,
      false,
      false,
    ])
    // In a private project the member's own role there decides: this one may view assets but not
    // edit the project.
    join('projects', secret, 'user')
    const actions = { canEdit: 'project_data_edit', canView: () => 'project_assets_view' }
    const { permissions } = await app.get('$permissions').getForProject(actions, secret)
    expect(permissions).toEqual({ canEdit: false, canView: true })
  })

  it('finds whose members are the people of an item', async () => {
    const $permissions = app.get('$permissions')
    const targets = [open, secret].map((id) => $permissions.getTargetForProjectId(id))
    expect(await Promise.all(targets)).toMatchObject([{ $id: organization }, { $id: secret }])
  })
})

describe('the access list of the member in a record', () => {
  const version = () => app.server.read(`projects-meta/${open}/acl/${app.userId}/_version`)

  it('is brought up to the current version, and left alone when it has it', async () => {
    const versions = app.get('$permissionsVersions')
    // The second round makes the list that the first has just brought to version 1 outdated again,
    // so an update is tested as well as a first writing.
    for (const current of [1, 2]) {
      app.server.write({ '_permissions-cache-versions/projects': current })
      expect(await versions.versionMatches('projects', open)).toBe(false)
      await versions.loadedPrivateData('projects', open)
      expect([version(), await versions.versionMatches('projects', open)]).toEqual([current, true])
    }
    // Undefined is the answer when the versions match and no request is sent.
    expect(await versions.loadedPrivateData('projects', open)).toBeUndefined()
  })

  it.each([
    [
      [{ id: 'p1', collection: 'projects' }],
      'target must be a valid permissions-enabled domain instance!',
    ],
    [['projects', 5], 'target and id must be strings!'],
  ])('belongs to an instance, or to an id in a collection: %j', async (target, message) => {
    // The cast lets through targets that the types forbid. They are read inside a $q callback, so
    // the error arrives as a rejection, and as a bare string, hence toBe and not toThrow.
    const request = app.get('$permissionsVersions').requestUpdate(...(target as [string, string]))
    await expect(request).rejects.toBe(message)
  })
})

describe('a screen', () => {
  // A locked project asks for another right to add, so one role can pass canEdit and fail canAdd.
  const toActions = ({ projectIsLocked }: RoleData) => ({
    canEdit: 'project_data_edit',
    canAdd: projectIsLocked ? 'project_assets_create_locked' : 'project_assets_create',
  })

  const assign = async (orgId: string, projectId: string) => {
    const { dispatch } = app.get('$ngRedux')
    dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(orgId)))
    dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(projectId)))
  }

  // Keeps every state in order, so that tests can also count them and notice one too many.
  const watch = () => {
    const seen: object[] = []
    const subscription = projectPermissions$(toActions).subscribe(({ permissions }) =>
      seen.push(permissions),
    )
    return { seen, stop: () => subscription.unsubscribe() }
  }

  it('follows the server’s changes of roles, privacy and status', async () => {
    await assign(organization, open)
    const { seen, stop } = watch()
    // Looks at the latest state only, as a change takes time to arrive and others may come before
    // it.
    const becomes = (canEdit: boolean, canAdd: boolean) =>
      eventually(() => expect(seen.at(-1)).toEqual({ canEdit, canAdd }))

    await becomes(true, true)
    // The empty state before the rights are known, then the rights, with no repetition.
    expect(seen).toHaveLength(2)
    app.server.write({ [`projects/${open}/isPrivate`]: true })
    await becomes(false, false)
    join('projects', open, 'power_user')
    await becomes(true, true)
    // The status locks the project: power_user may still edit but no longer add, while admin, in
    // the next step, may do both.
    app.server.write({ [`projects/${open}/status`]: 'complete' })
    await becomes(true, false)
    join('projects', open, 'admin')
    await becomes(true, true)
    join('projects', open, 'admin', false)
    await becomes(false, false)
    // In a public project the inactive membership no longer matters. The organization's role
    // counts again and allows both, although the project is still complete.
    app.server.write({ [`projects/${open}/isPrivate`]: false })
    await becomes(true, true)
    stop()
  })

  it('offers nothing between two projects until the rights in the second are known', async () => {
    await assign(organization, open)
    const { seen, stop } = watch()
    const other = app.idOf('projects', 'Site 10 access road')
    await assign(organization, other)
    await eventually(() => expect(seen).toHaveLength(4))
    // Without the empty state in the middle, the flags of the first project would stand for the
    // second until its roles arrive.
    expect(seen).toEqual([{}, { canEdit: true, canAdd: true }, {}, { canEdit: true, canAdd: true }])
    stop()
  })

  it('takes a role that it may not read any more for none', async () => {
    await assign(organization, open)
    const { seen, stop } = watch()
    app.server.refuse(`organizations-meta/${organization}/links/members`)
    join('organizations', organization, 'admin')
    // After a value has arrived, the first seven refusals in a row are passed over and the eighth
    // counts as an empty membership, so this takes a while.
    await eventually(() => expect(seen.at(-1)).toEqual({ canEdit: false, canAdd: false }))
    app.server.clearFaults()
    await eventually(() => expect(seen.at(-1)).toEqual({ canEdit: true, canAdd: true }))
    stop()
  })

  it('knows at once, and without a network, what the device holds', async () => {
    await assign(organization, open)
    await app.pause()
    const { seen, stop } = watch()
    // Nothing is awaited after watch, so both states must have come during the subscription
    // itself.
    expect(seen).toEqual([{}, { canEdit: true, canAdd: true }])
    const { checkProjectPermission } = app.get('$permissions')
    expect(await checkProjectPermission(open, 'project_data_edit')).toBe(true)
    stop()
  })

  it('denies nobody without a network what it cannot know', async () => {
    // When offline, a read waits 300 ms even if the device holds no copy, not 5000.
    vi.spyOn(app.get('FirebaseConnectionService'), 'online', 'get').mockReturnValue(false)
    const answers: boolean[] = []
    const ask = (id: string) =>
      app
        .get('$permissions')
        .watchOrganizationPermission(id, 'organization_access_edit')
        .subscribe((isAllowed) => answers.push(isAllowed))
    const watches = [app.idOf('organizations', 'Bay Rescue Volunteers'), organization].map(ask)
    // By then it has looked on the device for both.
    await new Promise((resolve) => setTimeout(resolve, 700))
    // Membership and grants are read one after the other, at most 600 ms together, which fits into
    // the wait. The organization that the device does not know gives no answer at all, not a
    // false.
    expect(answers).toEqual([true])
    for (const watching of watches) watching.unsubscribe()
  })
})
