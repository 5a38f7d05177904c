// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Branch, type Input, type Link, linkTo, nobody, pathTo, readLinked } from './model'
import { commandOf } from './model/records/record-commands'
import { SAMPLE_SIGN_INS } from './sample-data'
import { openTrials, type Trials } from './test-trials'

/**
 * Opened once for the whole file, so the hidden records added in beforeAll are there for each
 * role.
 */
let trials: Trials

/**
 * An unknown method gives undefined instead of an error, and the cast hides that from the caller.
 */
const run = (uid: string, method: string, input: Input) => {
  const { model, contextOf } = trials
  return commandOf(model, method)?.(contextOf(uid), input) as Record<string, string>
}

/**
 * The samples link a role to an email, and the stored user with that email gives the id. Without a
 * match it is ''.
 */
const uidOf = (role: string) => {
  const email = SAMPLE_SIGN_INS.find((one) => one.role === role)?.email
  return trials.recordsIn('users').find(([, user]) => user.email === email)?.[0] ?? ''
}

/** What an owner keeps to themselves, in places that others may tidy up. */
function addHidden(owner: string, projectName: string) {
  const { idOf, recordsIn } = trials
  const [orgId, projectId] = [
    idOf('organizations', 'Calder Valley Field Services'),
    idOf('projects', projectName),
  ]
  const isHere = ([, join]: [string, Branch]) => (join.project as Branch).id === projectId
  const assetProjectId = recordsIn('asset-projects').find(isHere)?.[0]
  // Makes a new group at each call: the asset task gets one that is asset-specific, the plain task
  // one that is not.
  const groupFor = (assetSpecific: boolean) =>
    run(owner, 'milestones/create', { name: 'Group', assetSpecific, projectId, orgId }).milestoneId
  const hidden = { name: 'Hidden', isPrivate: true, projectId, orgId }
  run(owner, 'asset-tasks/create', { ...hidden, assetProjectId, milestoneId: groupFor(true) })
  const { taskId } = run(owner, 'tasks/create', { ...hidden, milestoneId: groupFor(false) })
  // One requirement for each form, all on the hidden task, so that deleting any form touches
  // something out of others' sight.
  for (const [formId] of recordsIn('forms'))
    run(owner, 'form-requirements/create', { name: 'Hidden', taskId, formId })
}

/** An owner lets a contact, and a team, into a project that neither supervisors nor users see. */
function addAccess(owner: string) {
  const { idOf } = trials
  const access = { project: idOf('projects', 'Tender for the southern dales'), role: 'user' }
  const targetProfile = idOf('personnel', 'Aiko Tanabe')
  const targetTeam = idOf('teams', 'Permits and planning')
  run(owner, 'projects/members/change-person', { ...access, targetProfile })
  run(owner, 'projects/members/change-team', { ...access, targetTeam })
}

beforeAll(async () => {
  // Has to come first, as uidOf and both helpers read from the trials.
  trials = await openTrials()
  const owner = uidOf('owner')
  // In the second one, all have a role of their own.
  for (const project of ['Mast strengthening 2026', 'Near miss at Morecambe pier'])
    addHidden(owner, project)
  addAccess(owner)
})
afterAll(() => trials.close())

/** Paths of what members miss: a record, and an access to one. */
const LOSSES = [
  /^([\w-]*(?:tasks|requirements|fulfillments|file-assets|form-responses))\/([^/]+)$/,
  /^([\w-]+)-meta\/([^/]+)\/links\/members/,
]
/** All that is in them goes with them, as everybody knows who may delete them. */
const WHOLE = ['projects', 'organizations']

/**
 * Reads "tasks/t1" as the task t1, and "projects-meta/p1/links/members/u1" as the project p1. A
 * deeper path such as "tasks/t1/name" fits neither pattern and gives null, so a cleared field is
 * no loss.
 */
function findLoss(path: string): Link | null {
  const [, collection = '', id] = LOSSES.map((loss) => loss.exec(path)).find(Boolean) ?? []
  return id ? linkTo(collection, id) : null
}

test.each(SAMPLE_SIGN_INS)(
  'no deletion by the $role takes what they cannot see',
  async ({ role }) => {
    const { model, recordsIn, attempt, contextOf, store } = trials
    const uid = uidOf(role)
    const [deleted, lost] = [new Set<string>(), new Set<string>()]
    for (const { name, rights } of model.collections.values()) {
      if (WHOLE.includes(name) || rights.delete === nobody) continue
      for (const [id] of recordsIn(name)) {
        // Tries the deletion of each record in turn, also where the role may well be refused; what
        // counts is the changes that come back.
        const { changes } = await attempt(() => run(uid, 'delete', { collection: name, id }))
        for (const [path, value] of changes) {
          // A null in a change removes what stands at the path; other values are mere updates.
          if (value !== null) continue
          deleted.add(name)
          const link = findLoss(path)
          // The store is read after the attempt, so this relies on the attempt leaving the record
          // in place. A null written where nothing stood is no loss, nor is a record that the user
          // can read.
          if (link && store.read(pathTo(link)) !== null && !readLinked(contextOf(uid), link))
            lost.add(`${name}: ${path}`)
        }
      }
    }
    // Compared as a list, so that a failure names the collection and the path.
    expect([...lost]).toEqual([])
    // Without this the test would also pass if no attempt had deleted anything.
    expect([...deleted]).toContain('tasks')
  },
)
