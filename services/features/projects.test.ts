// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

/**
 * The tests share this one server and run in order. The ids are looked up by name here, before the
 * second test calls both records 'Renamed'; from then on the ids still find them.
 */
const { server, org: orgId, owner, user: rigger } = await enterCompany('owner', 'user')
const asset = server.idOf('assets', 'Scar Top mast')
const project = server.idOf('projects', 'Mast strengthening 2026')

// A blank name counts as missing. An asset may still go without one if its identifier says
// something, as '7' does in the last row.
test.each([
  ['projects', { name: ' ' }, 400],
  ['projects', { name: 'Dyke', locationOrientation: 'some' }, 400],
  ['assets', { name: ' ', identifier: '' }, 400],
  ['assets', { name: ' ', identifier: '7' }, 200],
])('%s from %o: %i', async (collection, fields, status) => {
  expect((await owner.call('POST', `/${collection}`, { orgId, ...fields })).status).toBe(status)
})

test('who looks at an asset in a project hears when either gets another name', async () => {
  // The id of a join is the asset's id followed directly by the project's.
  const joined = `asset-projects-meta/${asset}${project}/channels/data`
  // Gives one boolean for each channel: whether its stamp differs after the renaming from the one
  // read just before.
  const told = async (path: string, channels: string[]) => {
    const read = () => channels.map((channel) => server.read(channel))
    const before = read()
    await owner.call('PATCH', path, { name: 'Renamed' })
    return read().map((stamp, index) => stamp !== before[index])
  }
  const projectsOfAsset = `assets-meta/${asset}/channels/projects`
  const assetsOfProject = `projects-meta/${project}/channels/assets`
  expect(await told(`/projects/${project}`, [joined, projectsOfAsset])).toEqual([true, true])
  expect(await told(`/assets/${asset}`, [joined, assetsOfProject])).toEqual([true, true])
})

test('an asset counts the projects that the member sees, and its tasks there by status', async () => {
  const body = { name: 'Offer', isPrivate: true, orgId }
  const { projectId } = await owner.command('projects/create', body)
  const total = async (member: TestMember) => {
    const { item } = (await member.call('GET', `/assets/${asset}`)).body as {
      item: { metrics: { projectsTotal: number } }
    }
    return item.metrics.projectsTotal
  }
  // Both totals are taken before the project exists, so the test holds for whatever number the
  // sample company starts with.
  const [before, seen] = [await total(owner), await total(rigger)]
  const template = { name: 'Measure', assetSpecific: true, projectId, orgId }
  for (const _task of [1, 2]) await owner.call('POST', '/tasks', template)
  const add = { projectId, assetId: asset, orgId, copyTasks: true }
  // The second call finds the join in place and copies nothing. Copying again would make four
  // tasks of the two templates, and `taskCount` below would not be 2.
  for (const _time of [1, 2]) await owner.command('projects/assets/add', add)
  // The project is private and the rigger was not let in, so only the owner's total grows.
  expect([await total(owner), await total(rigger)]).toEqual([before + 1, seen])

  const joined = `${asset}${projectId}`
  // Either of the two copies will do: one moves on and the other stays pending.
  const [task] = Object.keys(server.read(`asset-projects-meta/${joined}/links/asset-tasks`) ?? {})
  const status = { status: 'in_progress', comment: { msg: 'default.yes.label' } }
  await owner.call('PATCH', `/asset-tasks/status/${task}`, status)
  const figures = () => server.read(`asset-projects-metrics/${joined}/data`)
  expect(figures()).toEqual({ taskCount: 2, taskPending: 1, taskInProgress: 1 })
  // Only a text is a comment: feeds translate what else stands there.
  const feed = Object.values(server.read(`asset-tasks-meta/${task}/links/feed`) ?? {})
  expect(feed.at(-1)).toMatchObject({ type: 'status_change', msg: 'tasks.status.change.message' })

  await owner.call('DELETE', `/projects/${projectId}`)
  const gone = [`asset-projects-metrics/${joined}`, `asset-projects-meta/${joined}`]
  // The path stands in the compared pair so that a failure names the record that was left behind.
  for (const path of [...gone, `asset-tasks/${task}`, `asset-tasks-meta/${task}`])
    expect([path, server.read(path)]).toEqual([path, null])
  expect(await total(owner)).toBe(before)
})

test("an asset's work that was finished a moment ago stays where the member takes it for open", async () => {
  const joined = `asset-projects/${asset}${project}`
  // Written straight into the store, as if somebody else had finished the work while this member's
  // screen still shows it open.
  server.write({ [`${joined}/status`]: 'complete' })
  const remove = (query = '') => owner.call('DELETE', `/${joined}${query}`)
  expect((await remove('?isOpen=true')).body).toMatchObject({ code: 'failure.locked.message' })
  expect(server.read(joined)).not.toBeNull()
  // Without the claim that it is open, the same finished work can be deleted.
  expect((await remove()).status).toBe(200)
  expect(server.read(joined)).toBeNull()
})
