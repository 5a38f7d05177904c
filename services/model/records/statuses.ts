import { pushId } from '../../data/push-id'
import type { Branch } from '../../data/value'
import type { Collection, Context, Field, Input } from '../feature'
import { readText } from '../input'
import { linkTo } from '../links'
import { demandOpen, holds, readLinked } from '../rights/permissions'
import { denied, invalid } from '../service-error'
import { demand } from './find-record'
import { setFields } from './records'

type Statuses = NonNullable<Collection['statuses']>

const allMarks = (statuses: Statuses) =>
  new Set(Object.values(statuses).flatMap(({ marks = [] }) => marks))

/** The fields that a collection has for its statuses. */
export function statusFields(statuses: Statuses): Record<string, Field> {
  const marks = [...allMarks(statuses)].flatMap((mark): [string, Field][] => [
    [`${mark}On`, { type: 'time', isFixed: true }],
    [`${mark}By`, { type: 'id', isFixed: true }],
  ])
  const status: Field = { type: 'text', start: Object.keys(statuses)[0], isFixed: true }
  return { status, ...Object.fromEntries(marks) }
}

/** The statuses that the caller may set; the present one is among them unless there is no other. */
export function settableStatuses(
  context: Context,
  collection: Collection,
  record: Branch,
  id: string,
) {
  const statuses = Object.entries(collection.statuses ?? {})
  const settable = statuses.filter(([, { by }]) => holds(context, collection, by, record, id))
  if (settable.length === 0) return []
  return statuses
    .filter(
      ([name, { lack }]) =>
        name === record.status ||
        (settable.some(([one]) => one === name) && !lack?.(context, record, id)),
    )
    .map(([name]) => name)
}

/** A date and person that the new status keeps stay as they are; those of other statuses go. */
function markChange({ uid }: Context, statuses: Statuses, status: string, record: Branch) {
  const kept = statuses[status]?.marks ?? []
  return Object.fromEntries(
    [...allMarks(statuses)].flatMap((mark) => [
      [`${mark}On`, kept.includes(mark) ? (record[`${mark}On`] ?? Date.now()) : null],
      [`${mark}By`, kept.includes(mark) ? (record[`${mark}By`] ?? uid) : null],
    ]),
  )
}

/** What a change of status has made of a record, unless its member does not see it any more. */
function showStatus(context: Context, collection: Collection, id: string) {
  const link = linkTo(collection.name, id)
  const record = readLinked(context, link)
  if (!record) return undefined
  const shown: Record<string, unknown> = { ...record, ...collection.view?.(context, record, id) }
  // Whoever holds the record forgets by a null what went with the former status.
  const told = Object.keys(statusFields(collection.statuses ?? {})).map((field) => [
    field,
    shown[field] ?? null,
  ])
  const validStatuses = settableStatuses(context, collection, record, id)
  return { ...link, ...Object.fromEntries(told), validStatuses, lastUpdated: record.lastUpdated }
}

/** Answers with what has come of it: screens show that before their lists have heard. */
export function changeStatus(context: Context, collection: Collection, id: string, input: Input) {
  const { status, comment } = input
  const { name, statuses = {} } = collection
  if (typeof status !== 'string' || !Object.hasOwn(statuses, status))
    throw invalid(`"${readText(status)}" is no status of ${name}.`)
  const link = linkTo(name, id)
  const record = demand(context, link, 'read')
  if (!settableStatuses(context, collection, record, id).includes(status)) {
    const lack = statuses[status]?.lack?.(context, record, id)
    if (lack) throw lack
    // Whoever may do it while the work goes on is told that it is over.
    demandOpen(context, link)
    throw denied()
  }
  const said = {
    status,
    comment: typeof comment === 'string' ? comment : null,
    by: context.uid,
    date: Date.now(),
  }
  const path = `${name}-meta/${id}/status-changes`
  const last = Object.values(context.store.read(path) ?? {}).at(-1)
  // Whoever got no answer asks again.
  const isRepeated =
    status === record.status && last?.by === said.by && (last.comment ?? null) === said.comment
  if (!isRepeated)
    context.store.transaction(() => {
      const fields = { ...markChange(context, statuses, status, record), status }
      setFields(context, link, fields, { ...input, status, comment: said.comment })
      context.store.write([[`${path}/${pushId()}`, said]])
    })
  return { item: showStatus(context, collection, id) }
}
