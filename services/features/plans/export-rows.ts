import { type Context, isBranch } from '../../model'
import { type Kind, writeCells } from './cells'
import type { Plan } from './plan'
import { readPlan, type Thing } from './things'

type Row = Record<string, unknown>

/** The first row says all of a thing; the others name it, so that no edit can contradict another. */
const spread = (kind: Kind, { name, fields }: Thing, parts: Row[], more: Row = {}): Row[] =>
  (parts.length ? parts : [{}]).map((part, order) => ({
    [`${kind}_name`]: name,
    ...(order === 0 && { ...writeCells(kind, fields), ...more }),
    ...part,
  }))

/** A plan as the rows of a file: at most one milestone, task and requirement in each. */
export function exportRows(context: Context, plan: Plan, columns: string[]) {
  const { milestones, tasks } = readPlan(context, plan)
  const rows = new Map<string, Row[]>()
  for (const task of tasks) {
    const { milestone, requirements, fields } = task
    const { assignedTo, status } = fields
    const parts = requirements.flatMap((one) =>
      spread('requirement', one, [], { requirement_status: one.fields.status }),
    )
    const group = rows.get(milestone) ?? []
    rows.set(milestone, group)
    group.push(
      ...spread('task', task, parts, {
        task_status: status,
        task_assignment: isBranch(assignedTo) ? assignedTo.name : '',
      }),
    )
  }
  const all = [
    ...milestones.flatMap((one) => spread('milestone', one, rows.get(one.link.id) ?? [])),
    ...(rows.get('') ?? []),
  ]
  return all.map((row) => Object.fromEntries(columns.map((column) => [column, row[column] ?? ''])))
}
