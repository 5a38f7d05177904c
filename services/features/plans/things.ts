/*
 * Gathers the milestones, tasks and requirements of one plan as far as the caller may see them.
 * Links come from the store by way of the plan, and show turns them into named things, sorted and
 * without those that can't be read. Each task then gets its requirements and the id of its
 * milestone.
 */
import {
  type Context,
  type Link,
  linkIn,
  linksIn,
  pathTo,
  readLinked,
  showRecord,
} from '../../model'
import { type Fields, plain } from './cells'
import { milestonesIn, type Plan, requirementsOf, tasksIn } from './plan'

/** A milestone, task or requirement of a plan, as the app shows it. */
export interface Thing {
  link: Link
  name: string
  fields: Fields
}

interface PlannedTask extends Thing {
  /** The id of its milestone; empty without one. */
  milestone: string
  requirements: Thing[]
}

/**
 * Numbers compare by value, so "Task 2" comes before "Task 10"; case and accents make no
 * difference.
 */
const { compare } = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/** Those that the caller sees, by name. */
const show = (context: Context, links: Link[]) =>
  links
    .flatMap((link): Thing[] => {
      const record = readLinked(context, link)
      if (!record) return []
      const fields: Fields = showRecord(context, link, record)
      return [{ link, name: plain(fields.name), fields }]
    })
    .sort((a, b) => compare(a.name, b.name))

export function readPlan(context: Context, plan: Plan) {
  const requirements = Object.entries(requirementsOf(plan))
  // The collection tells a file from a form, so that is added to the fields as sort.
  const ofTask = (task: Link) =>
    requirements.flatMap(([sort, collection]) =>
      show(context, linksIn(context.store, task, collection)).map((one) => ({
        ...one,
        fields: { ...one.fields, sort },
      })),
    )
  const milestones = show(context, milestonesIn(context, plan))
  const groups = new Set(milestones.map(({ link }) => link.id))
  const tasks = show(context, tasksIn(context, plan)).map((task): PlannedTask => {
    // A milestone that the caller can't see counts as none, so a filled id is sure to be among the
    // milestones returned.
    const { id = '' } = linkIn(context.store.read(pathTo(task.link)), 'milestone') ?? {}
    return { ...task, milestone: groups.has(id) ? id : '', requirements: ofTask(task.link) }
  })
  return { milestones, tasks }
}
