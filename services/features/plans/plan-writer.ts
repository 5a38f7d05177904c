/*
 * Turns what an import has read from a row into new or changed records of a plan. PlanImport calls
 * create for things it did not find and change with the members that differ. The kind of plan
 * decides which collection a thing goes to and which ids tie it to what stands above it.
 */
import {
  type Context,
  changeRecord,
  collectionOf,
  createRecord,
  type Input,
  invalid,
  type Link,
  linkTo,
} from '../../model'
import { scheduleCommands } from '../shared/task-schedule'
import type { Fields, Kind } from './cells'
import { type Plan, requirementsOf } from './plan'

/** Writes into a plan as members do by hand, with the same rights, checks and news. */
export class PlanWriter {
  constructor(
    private readonly context: Context,
    private readonly plan: Plan,
    private readonly templateOptions: unknown,
  ) {}

  create(
    kind: Kind,
    fields: Fields,
    above: Link | undefined,
    { task_scheduled_comment: comment }: Input,
  ) {
    const { context, plan, templateOptions } = this
    const collection = collectionOf(context, this.collectionFor(kind, fields.sort))
    // The members from the file come first, so the place and the ids of the plan win over them.
    const id = createRecord(context, collection, {
      ...fields,
      ...this.placeOf(kind, above),
      projectId: plan.project.id,
      orgId: plan.org,
      assetSpecific: plan.kind !== 'project',
      templateOptions: plan.kind === 'template' ? templateOptions : null,
      comment,
    })
    return linkTo(collection.name, id)
  }

  change(link: Link, { scheduled, useTime, sort, ...fields }: Fields, row: Input) {
    const { context } = this
    // Callers pass differences alone, so a sort that arrives here is a real change of type, which
    // is refused before anything is written.
    if (sort !== undefined) throw invalid(`"requirement_type" can not become ${sort}.`)
    // Null must pass this filter: it means that the date is to be taken away, while undefined
    // means that the row said nothing.
    const schedule = Object.entries({ scheduled, useTime }).filter(
      ([, value]) => value !== undefined,
    )
    // The schedule goes through its own command, together with the row's comment; the other fields
    // are changed as a plain record.
    if (schedule.length) {
      const data = { taskId: link.id, comment: row.task_scheduled_comment }
      scheduleCommands[`${link.collection}/schedule/update`]?.(context, {
        data: { ...data, ...Object.fromEntries(schedule) },
      })
    }
    if (Object.keys(fields).length)
      changeRecord(context, collectionOf(context, link.collection), link.id, fields)
  }

  /**
   * A requirement whose row gives no type is taken as a file.
   */
  private collectionFor(kind: Kind, sort: unknown = 'file') {
    const { plan } = this
    if (kind === 'milestone') return 'milestones'
    if (kind === 'task') return plan.kind === 'asset' ? 'asset-tasks' : 'tasks'
    if (sort === 'form') throw invalid('Only the app can add a form, for it asks which one.')
    return requirementsOf(plan).file
  }

  private placeOf(kind: Kind, above: Link | undefined) {
    const isAsset = this.plan.kind === 'asset'
    if (kind === 'requirement') return { [isAsset ? 'assetTaskId' : 'taskId']: above?.id }
    if (kind === 'milestone') return {}
    // A task without a milestone gets an undefined milestoneId. In the plan of an asset it is also
    // tied to the asset-project that owns the plan.
    return { milestoneId: above?.id, ...(isAsset && { assetProjectId: this.plan.owner.id }) }
  }
}
