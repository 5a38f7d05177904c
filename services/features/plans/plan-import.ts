import { type Context, deleteRecord, type Input, invalid, linkTo } from '../../model'
import { type Fields, findChanges, isNothing, type Kind, plain, readCells } from './cells'
import type { Plan } from './plan'
import { PlanWriter } from './plan-writer'
import { type Entry, Shelf, toEntry } from './shelf'
import { readPlan } from './things'

/** Rows say "true"; whoever repeats the name means it too. */
function isDoomed(cell: unknown, name: string) {
  const text = plain(cell)
  const word = text.toLowerCase()
  if (word === '' || word === 'false') return false
  if (word === 'true' || text === name) return true
  throw invalid(`To delete "${name}", write "true".`)
}

/** Of several with one name: whether a row can still mean this one. */
function isFree(kind: Kind, { said, parts }: Entry, row: Input) {
  if (kind === 'requirement') return !said
  const requirement = plain(row.requirement_name)
  return kind === 'milestone' || !requirement || parts.awaits(requirement)
}

/**
 * Brings a plan in line with the rows of a file, one after another. Things are matched by name; what a
 * row leaves empty stays as it is.
 */
export class PlanImport {
  private readonly writer: PlanWriter
  private readonly milestones: Shelf
  /** By the name of their milestone. */
  private readonly tasks = new Map<string, Shelf>()

  constructor(
    private readonly context: Context,
    plan: Plan,
    templateOptions: unknown,
  ) {
    this.writer = new PlanWriter(context, plan, templateOptions)
    const { milestones, tasks } = readPlan(context, plan)
    const names = new Map(milestones.map(({ link, name }) => [link.id, name]))
    this.milestones = new Shelf(milestones.map((milestone) => toEntry(milestone)))
    for (const task of tasks)
      this.tasksUnder(names.get(task.milestone)).add(task.name, toEntry(task, task.requirements))
  }

  take(row: Input) {
    const milestone = this.settle('milestone', this.milestones, row)
    if (milestone?.isGone) return
    const task = this.settle('task', this.tasksUnder(milestone?.name), row, milestone)
    if (task?.isGone) return
    if (!task && plain(row.requirement_name))
      throw invalid('A requirement needs a task on the same row.')
    this.settle('requirement', task?.parts ?? new Shelf(), row, task)
  }

  private tasksUnder(milestone = '') {
    const shelf = this.tasks.get(milestone) ?? new Shelf()
    this.tasks.set(milestone, shelf)
    return shelf
  }

  /** Finds or makes what the row names, and lets it be as the row says. */
  private settle(kind: Kind, shelf: Shelf, row: Input, above?: Entry): Entry | undefined {
    const said = readCells(kind, row)
    const name = plain(row[`${kind}_name`])
    // Whole columns are filled with "false".
    const isSpoken = Object.values(said).some(Boolean)
    if (!name && isSpoken) throw invalid(`"${kind}_name" is empty.`)
    if (!name) return

    const newName = plain(row[`${kind}_name_update`])
    const find = (wanted: string) => shelf.find(wanted, said, (entry) => isFree(kind, entry, row))
    const found = find(name) ?? (newName ? find(newName) : undefined)
    if (found?.isGone) return found
    if (isDoomed(row[`${kind}_name_delete`], name)) return this.remove(shelf, name, found)
    if (found?.said && kind === 'requirement')
      throw invalid(`"${name}" stands twice under "${above?.name}".`)
    if (!found && newName) throw invalid(`There is no "${name}" that could be renamed.`)
    if (!found) return this.add(shelf, kind, { ...said, name }, above, row)
    this.change(found, newName ? { ...said, name: newName } : said, row)
    if (newName) shelf.add(newName, found)
    return found
  }

  private add(shelf: Shelf, kind: Kind, fields: Fields, above: Entry | undefined, row: Input) {
    const link = this.writer.create(kind, fields, above?.link, row)
    const entry = toEntry({ link, name: String(fields.name), fields })
    shelf.add(entry.name, entry)
    return Object.assign(entry, { said: fields })
  }

  /** Further rows may name what is gone, or was gone before. */
  private remove(shelf: Shelf, name: string, found?: Entry) {
    const entry = found ?? toEntry({ link: linkTo('', ''), name, fields: {} })
    if (found) deleteRecord(this.context, found.link)
    else shelf.add(name, entry)
    return Object.assign(entry, { isGone: true })
  }

  private change(entry: Entry, said: Fields, row: Input) {
    const { link, fields } = entry
    const before = entry.said ?? {}
    const repeated = Object.fromEntries(Object.entries(said).filter(([field]) => field in before))
    const [other] = Object.keys(findChanges(before, repeated))
    if (other)
      throw invalid(`An earlier row says something else of the "${other}" of "${entry.name}".`)
    const changes = findChanges(fields, said)
    if (!isNothing(changes)) this.writer.change(link, changes, row)
    Object.assign(entry, { fields: { ...fields, ...changes }, said: { ...before, ...said } })
  }
}
