/*
 * Compares what the menus offer with what the server really allows, for two roles, in open and in
 * finished work. listEntries builds the menus, the role table says which entries the role would
 * see, and REQUESTS turns each label into a call whose status must agree. The company is entered
 * once and shared by all the cases, so each request gets a project of its own and no deletion can
 * spoil another check.
 */
import { expect, it } from 'vitest'
import type { MenuEntry } from '~/core-components/overlays/context-menu'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { PERMISSIONS, ROLES } from '../../../services/model/rights/role-table'
import { enterCompany } from '../../../services/test-company'
import type { TestMember } from '../../../services/test-member'
import {
  buildListOptions,
  buildMilestoneOptions,
  buildTaskOptions,
  type TaskListPage,
} from './task-list-menus'

const { server, org: orgId, owner, ...others } = await enterCompany('owner', 'power_user', 'user')
const assetId = server.idOf('assets', 'Settle exchange roof')

/**
 * The owner creates everything, so the preparation does not depend on the role being tested.
 */
const create = async (collection: string, body: object) => {
  const { body: reply } = await owner.call('POST', `/${collection}`, { orgId, ...body })
  return (reply as { id: string }).id
}

/** A project with one of each, whose work may be finished. */
async function makeProject(isLocked: boolean) {
  const projectId = await create('projects', { name: 'Chimney' })
  // The awaits inside the array run one after the other, so the milestone exists before the task
  // is asked for.
  const [milestoneId, taskId] = [
    await create('milestones', { name: 'Scaffold', projectId, assetSpecific: false }),
    await create('tasks', { name: 'Order tubes', projectId }),
  ]
  // The project is finished only after this, so none of the preparation is asked of finished work.
  await owner.command('projects/assets/add', { projectId, assetId })
  if (isLocked) await owner.call('PATCH', `/projects/status/${projectId}`, { status: 'complete' })
  // The link between the two has their ids joined as its id, asset first: "a1" and "p1" give
  // "a1p1".
  return { projectId, milestoneId, taskId, assetProjectId: assetId + projectId }
}

type Place = Awaited<ReturnType<typeof makeProject>>
type Ask = (place: Place) => Parameters<TestMember['call']>

/** What the entries of the menus ask of the server. */
const REQUESTS: Record<string, Ask> = {
  'tasks.context.milestones.create.label': ({ projectId }) => [
    'POST',
    '/milestones',
    { orgId, projectId, name: 'Paint', assetSpecific: false },
  ],
  'tasks.context.tasks.create.label': ({ projectId }) => [
    'POST',
    '/tasks',
    { orgId, projectId, name: 'Order paint' },
  ],
  'projects.home.context.edit.label': ({ projectId }) => [
    'PATCH',
    `/projects/${projectId}`,
    { description: 'Tall' },
  ],
  'projects.home.context.delete.label': ({ projectId }) => ['DELETE', `/projects/${projectId}`],
  'tasks.context.project.assets.remove.label': ({ assetProjectId }) => [
    'DELETE',
    `/asset-projects/${assetProjectId}`,
  ],
  'milestones.context.edit.label': ({ milestoneId }) => [
    'PATCH',
    `/milestones/${milestoneId}`,
    { name: 'Tower' },
  ],
  'milestones.context.delete.label': ({ milestoneId }) => ['DELETE', `/milestones/${milestoneId}`],
  'tasks.details.context.delete.label': ({ taskId }) => ['DELETE', `/tasks/${taskId}`],
}

function listEntries(isLocked: boolean): MenuEntry[] {
  // All the locks give the same answer, as the cases know only work that is wholly open or wholly
  // finished.
  const answer = () => isLocked
  const locks = {
    isProjectLocked: answer,
    isAssetProjectLocked: answer,
    isParentProjectLocked: answer,
    isParentTaskLocked: answer,
  }
  // Building the menus reads just these fields. The methods of the page are called inside the
  // actions, which this test does not run, so they can be left out.
  const pageOf = (taskType: TaskType) =>
    ({ taskType, locks, timeExport: [] }) as never as TaskListPage
  const page = pageOf(TaskType.PROJECT)
  return [
    ...buildListOptions(page),
    ...buildListOptions(pageOf(TaskType.ASSET)).filter(
      ({ action }) => action.messageId === 'tasks.context.project.assets.remove.label',
    ),
    ...buildMilestoneOptions(page, { id: 'm' } as MilestoneRecord),
    ...buildTaskOptions(page, { id: 't' } as TaskRecord),
  ]
}

it.each([
  ['power_user', false],
  ['power_user', true],
  ['user', false],
  ['user', true],
] as const)(
  'a %s is offered what the server does for them, in finished work: %s',
  async (role, isLocked) => {
    // An entry whose label has no request is dropped. Labels that come up twice, such as the one
    // for creating a task, count once, with the permission of the last.
    const asked = new Map(
      listEntries(isLocked).flatMap(({ action: { messageId = '' }, permission = '' }) => {
        const least = PERMISSIONS.get(permission)
        // ROLES runs from the most rights to the least: where the permission needs the role at
        // index 1, those at 0 and 1 are offered the entry and the one at 2 is not. A permission
        // that the table lacks counts as not offered.
        const isOffered = least !== undefined && ROLES.indexOf(role) <= ROLES.indexOf(least)
        return REQUESTS[messageId] ? [[messageId, isOffered]] : []
      }),
    )
    // Without this, a label that is renamed in the menus would silently drop out of the
    // comparison.
    expect(asked.size).toBe(Object.keys(REQUESTS).length)
    // The calls run side by side, but Promise.all keeps the order of the labels, so the pairs can
    // be compared with the map as they are.
    const done = await Promise.all(
      [...asked.keys()].map(async (label) => {
        const request = REQUESTS[label]?.(await makeProject(isLocked)) as ReturnType<Ask>
        const { status } = await others[role].call(...request)
        return [label, status === 200] as const
      }),
    )
    expect(done).toEqual([...asked])
  },
)
