/*
 * Subscribes some members to projects, makes changes to projects in the name of different roles,
 * and then spreads the feed entries of all collections over past days. The subscriptions are
 * written before the changes, so followers are in place when these happen. The dates come last
 * because they are set on whatever the feeds hold by then.
 */
import { keysIn, linkTo, listPath, type Role, type SampleCompany } from '../../model'

const FOLLOWED = ['Mast strengthening 2026', 'Coast lights to LED', 'Yearly height inspection']
const FOLLOWERS: Role[] = ['admin', 'power_user', 'user']

interface SampleChange {
  project: string
  by: Role
  description?: string
  status?: string
  comment?: string
}

/**
 * Carried out from top to bottom: the lamps project goes to pending first and to in_progress at
 * the end.
 */
const CHANGES: SampleChange[] = [
  {
    project: 'Yearly height inspection',
    by: 'admin',
    description: 'Every mast and roof once, before the end of October.',
  },
  {
    project: 'Coast lights to LED',
    by: 'power_user',
    status: 'pending',
    comment: 'The lamps for Heysham came with the wrong thread. New ones arrive on Thursday.',
  },
  {
    project: 'Power supply back-up batteries',
    by: 'admin',
    description: 'Two days without the grid, for every site that other sites depend on.',
  },
  { project: 'Coast lights to LED', by: 'power_user', status: 'in_progress' },
]

const A_DAY = 7
const HOUR = 3600_000
const FIRST_HOUR = 7.4
const PACE = 1.3

/** When the nth piece of work before now was done: so many a day, from the morning on. */
function dateBefore(now: number, count: number) {
  // Count 1 is the newest. It gives days 1 and left 0, so yesterday at 7.4 + 7 * 1.3 = 16.5 hours,
  // or 16:30. Count 7 gives left 6 and 8.7 hours, yesterday at 08:42, and count 8 begins the day
  // before at 16:30.
  const [days, left] = [Math.ceil(count / A_DAY), (count - 1) % A_DAY]
  const midnight = new Date(now).setHours(0, 0, 0, 0)
  return midnight - days * 24 * HOUR + (FIRST_HOUR + (A_DAY - left) * PACE) * HOUR
}

/** As if all that the samples brought had been done over the last days. */
function spreadDates({ store, model }: ReturnType<SampleCompany['as']>) {
  const feeds = [...model.collections.keys()].flatMap((name) =>
    keysIn(store.read(`${name}-meta`)).map((id) => listPath(linkTo(name, id), 'feed')),
  )
  const entries = feeds.flatMap((feed) => keysIn(store.read(feed)).map((id) => ({ feed, id })))
  // An id found in several feeds counts once and so gets the same date in each of them. The sorted
  // order of the ids is taken as their order in time: of ten, the last gets count 1 and the first
  // count 10.
  const order = [...new Set(entries.map(({ id }) => id))].sort()
  const now = Date.now()
  store.write(
    entries.map(({ feed, id }) => [
      `${feed}/${id}/date`,
      dateBefore(now, order.length - order.indexOf(id)),
    ]),
  )
}

/** Lets members hear of each other's work. It comes after all other samples. */
export function addNews({ as, run, find }: SampleCompany) {
  const { store } = as()
  for (const project of FOLLOWED.map((name) => linkTo('projects', find('projects', name))))
    for (const role of FOLLOWERS)
      store.write([[`${listPath(project, 'subscribers')}/${as(role).uid}`, true]])
  for (const { project, by, description, status, comment } of CHANGES) {
    const projectId = find('projects', project)
    // Each part of a change is optional, and a comment is sent only along with a status.
    if (description) run('projects/update', { id: projectId, description }, by)
    if (status) run('projects/status/update', { projectId, status, comment }, by)
  }
  spreadDates(as())
}
