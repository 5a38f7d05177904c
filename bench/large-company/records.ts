/*
 * Fills the sample company with people, a crew, milestones, tasks, a long form and pins, each in
 * proportion to a share. The work goes in by its dependencies: a task needs the id of a milestone,
 * and the form requirement needs both a task and the form. The measurements find the records again
 * by the exported names.
 */
import { pushId } from '../../services/data/push-id'
import { addMember } from '../../services/features/members'
import { userRecords } from '../../services/features/users'
import type { Feature, SampleCompany } from '../../services/model'
import { generateOptions } from '../../src/forms/fields/field-options'
import { FIELD_TYPES } from '../../src/forms/fields/field-type'
import { nameOf } from '../names'

/** What two years of work leave. */
const SIZES = { members: 1500, crew: 400, tasks: 4000, milestones: 60, pins: 600, questions: 200 }

/**
 * These three names are how the measurements find the records, so each has to stay unique among
 * its kind. CHECKLIST names both the form and its requirement.
 */
export const CREW = 'Everybody on nights'
export const PROJECT = 'The whole grid'
export const CHECKLIST = 'Everything at once'

const each = <Result>(length: number, make: (index: number) => Result) =>
  Array.from({ length }, (_, index) => make(index))

function addPeople({ as, run, orgId, find }: SampleCompany, share: number) {
  const { store } = as()
  const profiles = each(SIZES.members * share, (index) => {
    const uid = pushId()
    const email = `member-${index}@example.com`
    // The user is written first, and then becomes a member under the same uid.
    store.write(userRecords(uid, { ...nameOf(index), email }))
    return addMember(store, orgId, uid, 'user')
  })
  const { id: teamId } = run('teams/create', {
    name: CREW,
    type: find('team-types', 'Crew'),
    orgId,
  })
  // The crew is the first part of the members: 400 of 1,500, or 40 of 150 for a share of 0.1.
  run('teams/members/update', { data: { teamId, add: profiles.slice(0, SIZES.crew * share) } })
}

function addWork({ run, orgId, as }: SampleCompany, share: number) {
  const { projectId } = run('projects/create', { name: PROJECT, orgId })
  const milestones = each(
    SIZES.milestones * share,
    (index) => run('milestones/create', { projectId, orgId, name: `Span ${index}` }).milestoneId,
  )
  const tasks = each(SIZES.tasks * share, (index) => {
    // Deals the tasks out in turn: with 60 milestones, task 61 goes to milestone 1. The share has
    // to leave at least one milestone, or there is no id to take.
    const milestoneId = milestones[index % milestones.length]
    const scheduled = Date.now() + index * 60_000
    const task = { name: `Check anchor ${index}`, projectId, orgId, milestoneId, scheduled }
    return run('tasks/create', task).taskId
  })
  const fields = each(SIZES.questions * share, (index) => {
    // Goes through the field types over and over, so a long form holds each of them.
    const type = FIELD_TYPES[index % FIELD_TYPES.length] ?? 'text_short'
    return { id: `q${index}`, title: `Question ${index}`, type, options: generateOptions(type) }
  })
  const { id: formId } = run('forms/create', { title: CHECKLIST, fields, orgId })
  run('form-requirements/create', { name: CHECKLIST, taskId: tasks[0], formId })
  // Pins are made by calling the handler of the route directly, from the first feature that has
  // one. Without such a route no pins are made.
  const { model } = as()
  for (const targetId of tasks.slice(0, SIZES.pins * share))
    model.features.flatMap(({ routes }) => routes?.['POST /user-priorities'] ?? [])[0]?.(as(), {
      targetId,
      targetCollection: 'tasks',
      priority: 2,
    })
}

/** A company of that size, or a share of it, in place of the sample's few people and tasks. */
export const buildLargeCompany = (share = 1): Feature => ({
  samples: (company) => {
    addPeople(company, share)
    addWork(company, share)
  },
})
