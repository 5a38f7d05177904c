// @vitest-environment node
import { expect, test } from 'vitest'
import { pushId } from '../../data/push-id'
import type { Branch } from '../../model'
import { enterCompany } from '../../test-company'
import { type TestMember, upload } from '../../test-member'

const { server, org, admin: planner, user: rigger } = await enterCompany('admin', 'user')
const project = server.idOf('projects', 'Mast strengthening 2026')
/**
 * The id of an asset within a project is the asset's id followed by the project's.
 */
const joined = server.idOf('assets', 'Bowland Knotts mast') + project

const create = async (collection: string, body: object) => {
  const answer = await planner.call('POST', `/${collection}`, { projectId: project, ...body })
  return (answer.body as { id: string }).id
}
const setStatus = async (member: TestMember, path: string, status: string) =>
  expect((await member.call('PATCH', `/${path}`, { status })).status).toBe(200)

/** A task that asks for photos in two places, as the crew sees it. */
async function plan(kind: '' | 'asset-', fields: object = {}) {
  const parent = kind ? { assetProjectId: joined } : {}
  const task = await create(`${kind}tasks`, { name: 'Paint', orgId: org, ...parent, ...fields })
  const own = kind ? { assetTaskId: task } : { taskId: task }
  const asked = [
    await create(`${kind}file-requirements`, { name: 'Roof', ...own }),
    await create(`${kind}file-requirements`, { name: 'Door', ...own }),
  ] as const
  // The storage path begins with this folder and goes on with requirement, slot and version. For
  // an asset's task it has one level more, the joined id.
  const folder = [org, project, ...(kind ? [joined] : []), task]

  /** Puts a file into the first requirement, in place of the one that lies there. */
  const photograph = async (slot = pushId()) => {
    const asset = pushId()
    const fileId = await upload(rigger, [...folder, asked[0], slot, asset].join('/'))
    await rigger.command(`${kind}requirements/files/add-file`, { requirementId: asked[0], fileId })
    // Bound to this version, so an earlier photo and its successor in the same slot are judged
    // apart.
    return { slot, judge: (to: string) => setStatus(planner, `file-assets/status/${asset}`, to) }
  }
  return {
    asked,
    photograph,
    // A copy, so that a later write of the status cannot reach a snapshot taken earlier.
    stored: () => ({ ...(server.read(`${kind}tasks/${task}`) as Branch) }),
    set: (status: string, member = rigger) =>
      setStatus(member, `${kind}tasks/status/${task}`, status),
    ask: (at: 0 | 1, status: string, member = planner) =>
      setStatus(member, `${kind}file-requirements/status/${asked[at]}`, status),
    remove: (collection: string, id: string) => planner.command('delete', { collection, id }),
  }
}

test.each(['', 'asset-'] as const)(
  'of %stasks, the status says that work was rejected while some is',
  async (kind) => {
    const task = await plan(kind)
    const photo = await task.photograph()
    await task.set('submitted')
    const handedIn = task.stored()
    const isAsBefore = () => expect(task.stored()).toEqual(handedIn)
    const isRejected = () => {
      expect(task.stored().status).toBe('has_rejection')
      // The time of submission is put aside with the former status, and isAsBefore checks on the
      // whole record that it comes back.
      expect(task.stored()).not.toHaveProperty('submittedOn')
    }

    await task.ask(1, 'rejected')
    await photo.judge('rejected')
    isRejected()
    // This requirement is no longer rejected, but the photo in the other one still is.
    await task.ask(1, 'submitted', rigger)
    isRejected()
    // The new version takes the place of the rejected one, and the last reason for has_rejection
    // goes with it.
    const better = await task.photograph(photo.slot)
    isAsBefore()
    await better.judge('rejected')
    isRejected()
    await better.judge('submitted')
    isAsBefore()
    await better.judge('rejected')
    // An approved requirement is finished, so the rejected photo in it no longer counts against
    // the task.
    await task.ask(0, 'approved')
    isAsBefore()

    await task.ask(0, 'rejected')
    isRejected()
    // After a deletion there is no record left to ask, so the task has to be found through the one
    // that was there before.
    await task.remove(`${kind}file-requirements`, task.asked[0])
    isAsBefore()
  },
)

test('a status that a member gives to a task with rejected work stays until the next rejection', async () => {
  const task = await plan('')
  const [first, second] = [await task.photograph(), await task.photograph()]
  await first.judge('rejected')
  await second.judge('rejected')
  await task.set('in_progress')
  // The second photo is still rejected, yet nothing changes: an approval is no new rejection, and
  // the task no longer says has_rejection.
  await first.judge('approved')
  expect(task.stored().status).toBe('in_progress')
  // A new rejection, so in_progress is now what the task remembers, in place of the status kept
  // earlier.
  await first.judge('rejected')
  await task.remove('file-fulfillments', first.slot)
  expect(task.stored().status).toBe('has_rejection')
  await task.remove('file-fulfillments', second.slot)
  expect(task.stored().status).toBe('in_progress')
})

test('a rejected, a finished and a template’s task keep their status', async () => {
  const task = await plan('')
  for (const status of ['rejected', 'approved', 'cancelled']) {
    await task.set(status, planner)
    // Takes the requirement out of rejected, so that the next line is a new rejection in each
    // round.
    await task.ask(1, 'in_progress')
    await task.ask(1, 'rejected')
    expect(task.stored().status).toBe(status)
  }
  const template = await plan('', { assetSpecific: true })
  // The same rejection that would change an ordinary pending task is passed over here, because the
  // task belongs to the template.
  await template.ask(1, 'rejected')
  expect(template.stored().status).toBe('pending')
})
