// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../../test-company'
import { letIn, type TestMember } from '../../test-member'

const {
  server,
  org,
  owner,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('owner', 'power_user', 'user')
/**
 * All tests share this private project, and their order counts: the second makes the rigger an
 * admin here, which the fourth needs for its first 200.
 */
const project = server.idOf('projects', 'Tender for the southern dales')

const profileOf = ({ uid }: TestMember) =>
  Object.keys(server.read(`personnel-meta/${uid}/links/aliases`) as object)[0] as string
const seenBy = async ({ call }: TestMember) => (await call('GET', `/projects/${project}`)).status
const setRole = (member: TestMember, who: TestMember, role: string) =>
  member.command('projects/members/change-person', { project, targetProfile: profileOf(who), role })

test('a team brings its people into a private project, and takes them out again', async () => {
  const team = server.idOf('teams', 'Height safety')
  const person = profileOf(rigger)
  const change = (members: object) =>
    owner.command('teams/members/update', { data: { teamId: team, ...members } })
  // Taken out first, the rigger starts without access, so the 200 further down comes from joining
  // the team.
  await change({ remove: [person] })
  const access = { project, targetTeam: team, role: 'user' }
  await owner.command('projects/members/change-team', access)
  expect([await seenBy(supervisor), await seenBy(rigger)]).toEqual([200, 401])
  // Their list of projects hears of it, too.
  const projects = () => server.read(`organizations-meta/${org}/channels/projects`)
  const before = projects()
  // The command names no project: `followMembership` hears of the new team entry and has
  // `renewMembers` work out the project's users again from its people and teams.
  await change({ add: [person] })
  expect(await seenBy(rigger)).toBe(200)
  expect(projects()).not.toBe(before)
  // Whoever looks after teams opens no project with them that they could not open by themselves.
  await change({ remove: [person] })
  // The supervisor is in the project only by the team's `user` role, which doesn't let them manage
  // access, so adding is refused; removing lets nobody in and passes.
  const letIn = (members: object) =>
    supervisor.command('teams/members/update', { data: { teamId: team, ...members } })
  expect(await letIn({ add: [person] })).toMatchObject({ statusCode: 401 })
  expect(await letIn({ add: null, remove: [person] })).toEqual({ statusCode: 200 })
  expect(await seenBy(rigger)).toBe(401)
  await owner.command('delete', { collection: 'teams', id: team })
  expect([await seenBy(supervisor), await seenBy(rigger)]).toEqual([401, 401])
  expect(JSON.stringify(server.read('personnel-meta'))).not.toContain(team)
})

test('roles in a private project come from those who have them, and an owner stays', async () => {
  // A 400 and not a 401: the owner may change roles here, but not so that the project is left
  // without an owner.
  expect(await setRole(owner, owner, 'user')).toMatchObject({ statusCode: 400 })
  await setRole(owner, supervisor, 'admin')
  // As an admin the supervisor can neither make nor demote an owner, but can pass on a role as
  // strong as their own.
  expect(await setRole(supervisor, rigger, 'owner')).toMatchObject({ statusCode: 401 })
  expect(await setRole(supervisor, owner, 'user')).toMatchObject({ statusCode: 401 })
  expect(await setRole(supervisor, rigger, 'admin')).toEqual({ statusCode: 200 })
  expect((await rigger.call('PATCH', `/projects/${project}`, { name: 'Tender' })).status).toBe(200)
})

test('with other rights, members are told to ask again for what they have on the screen', async () => {
  const open = server.idOf('projects', 'Mast strengthening 2026')
  const channels = [
    `organizations-meta/${org}/channels/projects`,
    `projects-meta/${project}/channels/data`,
    `projects-meta/${open}/channels/project-tasks`,
  ]
  const read = () => channels.map((channel) => server.read(channel))
  const changed = (before: unknown[]) => read().map((value, index) => value !== before[index])
  const atFirst = read()
  await setRole(owner, supervisor, 'user')
  expect(changed(atFirst)).toEqual([true, true, false])
  // A new base is needed: against `atFirst` the first two would count as changed whatever the next
  // command does.
  const then = read()
  const change = { organization: org, targetUser: supervisor.uid, role: 'user' }
  await owner.command('organizations/roles/change', change)
  // An open project goes by the role in the organization, so this time its tasks are renewed too.
  expect(changed(then)).toEqual([true, true, true])
})

test('whoever leaves the organization sees its private projects and their pins there no more', async () => {
  expect(await seenBy(rigger)).toBe(200)
  const pins = () => server.read(`users-meta/${rigger.uid}/channels/priorities`)
  const before = Number(pins())
  await owner.call('DELETE', `/organizations/${org}/members/${rigger.uid}`)
  // A role in the project counts for nothing without a membership of the organization: `allows`
  // and `isVisible` both ask `isMember`.
  expect(await seenBy(rigger)).toBe(401)
  expect(pins()).toBeGreaterThan(before)
})

test('what a team gave access to is lost with the profile, and comes with that of a contact', async () => {
  const teamId = server.idOf('teams', 'Coast crew')
  const contact = server.idOf('personnel', 'Aiko Tanabe')
  await owner.command('projects/members/change-team', { project, targetTeam: teamId, role: 'user' })
  await letIn(owner, rigger, org)
  expect(await seenBy(rigger)).toBe(200)
  // Project and team entries hang on the profile, not on the user: once it is deleted, joining
  // again gives none of them back.
  await owner.call('DELETE', `/organizations/${org}/members/${rigger.uid}?deleteAlias=true`)
  await letIn(owner, rigger, org)
  expect(await seenBy(rigger)).toBe(401)

  await owner.call('DELETE', `/organizations/${org}/members/${rigger.uid}?deleteAlias=true`)
  // No user stands behind the contact yet, so this entry opens the project to nobody until the
  // rigger joins with that profile.
  await owner.command('teams/members/update', { data: { teamId, add: [contact] } })
  await letIn(owner, rigger, org, contact)
  expect(await seenBy(rigger)).toBe(200)
})
