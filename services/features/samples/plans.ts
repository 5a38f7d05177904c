/*
 * Turns the plans into stored milestones, tasks, requirements, photos and statuses. For each
 * project, `addTasks` creates the own tasks and the template, then `workOn` schedules and advances
 * the tasks of single assets. Both hand their statuses to `bring`, which afterwards moves the
 * timestamps into the past. Projects, assets, people, teams and forms are looked up by name and
 * have to exist beforehand.
 */
import { linksIn, linkTo, profileIn, type SampleCompany } from '../../model'
import { samplePhotos } from './photos'
import { PLANS, type PlannedTask, type Round } from './planned-work'

/** A day from today, at a time such as "7:30" or, without one, at noon. */
function toDate(day: number, time = '12:00') {
  const [hours = 12, minutes = 0] = time.split(':').map(Number)
  const date = new Date()
  // Days beyond either end of the month roll over: 30 January plus 3 becomes 2 February.
  date.setDate(date.getDate() + day)
  return date.setHours(hours, minutes, 0, 0)
}

/** Plans for the sample projects, in all states from the first line to the last photo. */
export function addPlans(company: SampleCompany) {
  const { as, run, find, orgId } = company
  const { store } = as()

  const photos = samplePhotos(company)

  const personnel = (name: string) => {
    const id = find('personnel', name)
    return linkTo('personnel', profileIn(store, orgId, id) ?? id)
  }
  // `due` is compared with undefined because 0 is a valid day, today.
  const scheduleOf = ({ due, at, person, team }: PlannedTask) => ({
    ...(due !== undefined && { scheduled: toDate(due, at), useTime: at !== undefined }),
    ...(person && { assignedTo: personnel(person) }),
    ...(team && { assignedTo: linkTo('teams', find('teams', team)) }),
  })

  /** Through the statuses that lead there, as a rigger and a supervisor would set them. */
  const bring = (collection: string, taskId: string, { status, said, ago = 0 }: PlannedTask) => {
    const set = (next: string, role: 'user' | 'power_user', comment?: string) =>
      run(`${collection}/status/update`, { taskId, status: next, comment }, role)
    if (status === undefined) return
    // Comes before the task's own status, so that its requirements are handed in first.
    photos.judge(linkTo(collection, taskId), status)
    if (status === 'in_progress') set(status, 'user')
    else if (status !== 'cancelled') set('submitted', 'user')
    if (['approved', 'rejected', 'cancelled'].includes(status)) set(status, 'power_user', said)
    // Only marks that the record holds by now are moved; the others stay empty.
    const marks = ['submittedOn', 'approvedOn', 'cancelledOn'].map(
      (mark) => `${collection}/${taskId}/${mark}`,
    )
    store.write(
      marks
        .filter((mark) => store.read(mark) !== null)
        .map((mark, order) => {
          // `order` counts the marks that are present: the first gets 15:40, a later one 17:10. A
          // lone `cancelledOn` thus gets 15:40.
          const date = toDate(-ago, order ? '17:10' : '15:40')
          // With `ago` 0 the afternoon may still lie ahead, so the time is capped at the present.
          return [mark, Math.min(date, Date.now())] as const
        }),
    )
  }

  const addTasks = (
    project: object,
    groups: Record<string, PlannedTask[]>,
    assetSpecific: boolean,
  ) => {
    for (const [group, tasks] of Object.entries(groups)) {
      // An empty group name short-circuits to an empty id, which the spread below leaves out.
      const milestoneId =
        group && run('milestones/create', { ...project, name: group, assetSpecific }).milestoneId
      for (const task of tasks) {
        const { name, description, minutes: duration, isPrivate } = task
        const { taskId = '' } = run('tasks/create', {
          ...project,
          ...{ name, description, duration, isPrivate, assetSpecific },
          ...(milestoneId && { milestoneId }),
          ...(!assetSpecific && scheduleOf(task)),
          templateOptions: { addToExisting: assetSpecific },
        })
        for (const asked of task.asks ?? []) photos.ask(taskId, asked, assetSpecific)
        if (!assetSpecific) bring('tasks', taskId, task)
      }
    }
  }

  /** The crew takes two tasks a day, in the order of the template. */
  const workOn = (assetProject: string, { team, start, done, rejected }: Round) => {
    const tasks = linksIn(store, linkTo('asset-projects', assetProject), 'asset-tasks')
    for (const [order, { id: taskId }] of tasks.entries()) {
      // Two tasks share a day: with `start` -3, indexes 0 and 1 fall on -3, and 2 and 3 on -2.
      const due = start + Math.floor(order / 2)
      const data = { taskId, ...scheduleOf({ name: '', due, team }) }
      run('asset-tasks/schedule/update', { data }, 'power_user')
      // Work counts as finished on its due day; a day still to come gives 0.
      const ago = Math.max(0, -due)
      const task = { name: '', ago }
      // Photos go in before the status, because approval covers the files it finds.
      if (order <= done) photos.take(taskId)
      if (order < done) bring('asset-tasks', taskId, { ...task, status: 'approved' })
      else if (order === done && rejected)
        bring('asset-tasks', taskId, { ...task, status: 'rejected', said: rejected })
      else if (order === done && start <= 0)
        bring('asset-tasks', taskId, { ...task, status: 'in_progress' })
    }
  }

  for (const { project, own = {}, template = {}, rounds = {} } of PLANS) {
    const projectId = find('projects', project)
    addTasks({ projectId, orgId }, own, false)
    addTasks({ projectId, orgId }, template, true)
    for (const [asset, round] of Object.entries(rounds))
      workOn(find('assets', asset) + projectId, round)
  }
}
