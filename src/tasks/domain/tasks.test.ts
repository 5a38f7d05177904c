/*
 * Exercises task, asset task and milestone records against a sample app, comparing what the
 * instances say with what its server has stored. The cases cover creation, status changes, new and
 * corrected schedules, and names that come through links. They share one app and its data, so
 * counts are compared with a count taken just before, not with fixed numbers.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { TaskType } from '~/tasks/task-type'

let app: SampleApp
let org: string

beforeAll(async () => {
  app = await startSampleApp()
  org = app.idOf('organizations', 'Calder Valley Field Services')
  // Handed back to Vitest, which calls it when the cases are done.
  return app.stop
})

const project = () => app.get('ProjectDomain').$get(app.idOf('projects', 'Site 2 access road'))
const read = (path: string) => app.server.read(path) as Record<string, unknown>
/**
 * Months count from zero, so this is 5 March 2026 in local time.
 */
const at = (hour: number) => new Date(2026, 2, 5, hour)

/**
 * Makes a saved task from a draft. The check for a missing result lets the cases use the task
 * without testing it again, and stored reads the server anew at each call, so it shows later
 * changes too.
 */
const makeTask = async (fields: object = {}) => {
  const draft = app.get('TaskDomain').$factory.create({ org, project: await project(), ...fields })
  const task = await draft.create({})
  if (!task) throw new Error('No task was made')
  return { task, stored: () => read(`tasks/${task.$id}`) }
}

describe('a task', () => {
  it('falls due with its day, whenever on that day it was planned', async () => {
    // No useTime is given and the default is false, so 18:00 is stored as 12:00; with the flag
    // set, below, the hour stays.
    const { stored } = await makeTask({ name: 'Pump', scheduled: at(18) })
    expect(stored()).toMatchObject({ name: 'Pump', scheduled: at(12).getTime(), useTime: false })
    const timed = await makeTask({ name: 'Pump', scheduled: at(18), useTime: true })
    expect(timed.stored()).toMatchObject({ scheduled: at(18).getTime() })
  })

  it('is made once, however many answers are lost on the way', async () => {
    const count = () => Object.keys(read('tasks')).length
    const before = count()
    const draft = app
      .get('TaskDomain')
      .$factory.create({ org, project: await project(), name: 'Pump' })
    // The task reaches the server, but the draft does not hear of it. Whatever is sent again must
    // not make a second record, hence exactly one more than before.
    app.server.addFault({ path: '/api/tasks', isAnswerLost: true })
    const task = await draft.create({})
    expect([task?.name, count()]).toEqual(['Pump', before + 1])
    // Creating from the same draft again gives the very same instance and adds nothing.
    expect(await draft.create({})).toBe(task)
    expect(count()).toBe(before + 1)
  })

  it('changes its status, also by its plain record', async () => {
    const { task, stored } = await makeTask({ name: 'Pump' })
    await task.updateStatus('submitted')
    expect(stored()).toMatchObject({ status: 'submitted', submittedBy: app.userId })
    const record = { id: task.$id, collection: 'tasks' }
    // The class method takes a bare id and collection, with no loaded instance.
    await app.get('TaskDomain').updateStatus(record, 'rejected', 'Blurred')
    expect(stored()).toMatchObject({ status: 'rejected' })
  })

  it('is told apart by what it is for', () => {
    const [own, template] = [{ assetSpecific: false }, { assetSpecific: true }]
    const { filterByTaskType } = app.get('TaskDomain')
    // The null entry must be dropped, not passed on or tripped over.
    expect(filterByTaskType(TaskType.TEMPLATE)([template, own, null])).toEqual([template])
    expect(filterByTaskType(TaskType.ASSET)([template, own, null])).toEqual([own])
  })
})

describe('a new schedule', () => {
  it('sends only what has changed, and a duration with it', async () => {
    const { task, stored } = await makeTask({ name: 'Valve', scheduled: at(18), useTime: true })
    const person = app.idOf('personnel', 'Callum Reid')
    const assignedTo = { id: person, collection: 'personnel' }
    // Puts a local change on the instance; the last check expects that the update leaves nothing
    // unsaved.
    task.duration = 90
    // The hour is the same, but the flag goes from true to false. That alone makes the date count
    // as changed, so noon is sent in place of 18:00.
    await task.updateSchedule({ scheduled: at(18), useTime: false, assignedTo, duration: 90 })
    expect(stored()).toMatchObject({
      duration: 90,
      scheduled: at(12).getTime(),
      useTime: false,
      assignedTo,
    })
    expect(task.$isDirty()).toBe(false)
  })

  it('is none when nothing has changed', async () => {
    const { task } = await makeTask({ name: 'Valve' })
    // Equals the new task in every compared field: no date, no time, no assignee. The difference
    // is therefore empty, and the rejection hands the schedule back.
    const schedule = { scheduled: null, useTime: false, assignedTo: null }
    await expect(task.updateSchedule(schedule)).rejects.toEqual({
      code: 'tasks.schedule.change.error.same.message',
      rejectedValue: schedule,
    })
  })

  it('corrects the dates of work that was handed in, which keeps one', async () => {
    const { task, stored } = await makeTask({ name: 'Valve' })
    await task.updateStatus('submitted')
    // The date reaches the instance some time after the status call, so this tries again until the
    // callback no longer throws, and then returns its value.
    const submittedOn = await vi.waitFor(() => {
      if (!task.submittedOn) throw new Error('not there yet')
      return task.submittedOn
    })
    // Starts from the values the task has, so each call below differs only in what it passes.
    const override = (change: object) =>
      task.overrideSchedule({ scheduled: null, useTime: false, submittedOn, ...change })
    // Nothing differs in the first call, and the second would take away the date of submission;
    // each is refused with a code of its own.
    await expect(override({})).rejects.toMatchObject({ code: 'tasks.schedule.same.message' })
    await expect(override({ submittedOn: null })).rejects.toMatchObject({
      code: 'tasks.schedule.submittedOn.required.message',
    })
    await override({ submittedOn: at(9), comment: '' })
    expect(stored()).toMatchObject({ submittedOn: at(9).getTime() })
  })

  it('takes the queue when the request fails', async () => {
    const { task, stored } = await makeTask({ name: 'Valve' })
    // Set after the task is made, so only the update meets the failing request. The TypeError is
    // what fetch rejects with when the network fails.
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
    await task.updateSchedule({ scheduled: at(7), useTime: true, comment: 'Early' })
    // Restored before the check, so that later cases get the real fetch back.
    vi.unstubAllGlobals()
    expect(stored()).toMatchObject({ scheduled: at(7).getTime(), useTime: true })
  })
})

describe('the task of an asset', () => {
  it('goes by the name of the template’s, and by its description until it has its own', async () => {
    const project = app.idOf('projects', 'Coast lights to LED')
    // An asset project's id is the asset's id followed directly by the project's.
    const assetProject = app.idOf('assets', 'Heysham harbour light') + project
    const [id = ''] = Object.keys(read(`asset-projects-meta/${assetProject}/links/asset-tasks`))
    const template = (read(`asset-tasks/${id}`).task as { id: string }).id
    // Written to the template, not to the asset's task, so the description can only be found
    // through the link.
    app.server.write({ [`tasks/${template}/description`]: 'Mind the gulls' })
    const task = await app.get('AssetTaskDomain').$get(id)
    await task?.$loaded()
    expect([String(task), task?.getDescription()]).toEqual([
      'Take down the old lamp',
      'Mind the gulls',
    ])
    const inFull = 'Take down the old lamp - Coast lights to LED | Heysham harbour light'
    // The asset project's full name may arrive after the task has loaded, so the text is asked for
    // until it is complete.
    await vi.waitFor(() => expect(task?.toDescriptiveString()).toBe(inFull))
    // The copy is a draft for the template, hence assetSpecific, though its source belongs to one
    // asset.
    const copy = app.get('AssetTaskDomain').createTaskFromAssetTask(task as never)
    expect(copy).toMatchObject({ assetSpecific: true, name: 'Take down the old lamp' })
  })
})

it('a milestone is made for the tasks that it groups', async () => {
  const draft = app.get('MilestoneDomain').$factory.create({
    name: 'Gate',
    org,
    project: await project(),
    assetSpecific: true,
  })
  const milestone = await draft.create()
  // The flag has to reach the server with the milestone, not only stay on the draft.
  expect(read(`milestones/${milestone?.$id}`)).toMatchObject({ name: 'Gate', assetSpecific: true })
  expect(milestone?.toDescriptiveString()).toBe('Gate - Site 2 access road')
})
