import { type Branch, InvalidData, isBranch, isSame, newBranch, toValue } from '../../data/value'
import type { Context, Rights } from '../feature'
import { readNewId } from '../input'
import { follow, linkTo, pathTo } from '../links'
import { isAllowed, orgAround, readLinked } from '../rights/permissions'
import { denied, invalid } from '../service-error'
import { assertFields, startValues, type Writing } from './fields'

export interface RecordChange extends Writing {
  id: string
  /** What shall stand in the record's place; null for nothing. */
  wanted: Record<string, unknown> | null
}

function toRecord(data: object): Branch {
  try {
    const record = toValue(data)
    return isBranch(record) ? record : newBranch()
  } catch (error) {
    throw error instanceof InvalidData ? invalid(error.message) : error
  }
}

/** Who made a record, and when it was made and changed. */
function accountOf({ uid }: Context, before: Branch | null) {
  const now = Date.now()
  const { createdBy, dateCreated } = before ?? {
    createdBy: { ...linkTo('users', uid) },
    dateCreated: now,
  }
  return { createdBy, dateCreated, lastUpdated: now }
}
const contentOf = ({ createdBy, dateCreated, lastUpdated, ...content }: Branch) => content

/** Links lead to records that the caller sees, and never into another organization. */
function assertLinks(context: Context, change: RecordChange, after: Branch, before: Branch | null) {
  const { collection, id, isByServer } = change
  const org = orgAround(context, linkTo(collection.name, id), after)
  for (const [key, { type, to }] of Object.entries(collection.fields)) {
    const isLink = type === 'link' || (type === 'id' && to !== undefined)
    const link = isLink ? follow(collection, after, key) : null
    if (!link || isSame(after[key] ?? null, before?.[key] ?? null)) continue
    const target = isByServer ? context.store.read(pathTo(link)) : readLinked(context, link)
    const other = orgAround(context, link, target)
    if (!target || (org !== '' && other !== '' && other !== org))
      throw invalid(
        `"${key}" of ${collection.name} leads to no record that it could link to.`,
        key,
        { code: 'failure.gone.message' },
      )
  }
}

/** What is found by the id of another record would be found by that of a third, too. */
function assertFreeId({ model, store }: Context, change: RecordChange) {
  const { collection, id, isByServer } = change
  const { name } = collection
  if (!isByServer) readNewId(id)
  for (const { fields, idFrom } of model.collections.values()) {
    const givers = idFrom ? [fields[idFrom]?.to ?? []].flat() : []
    const isTaken = givers.some((other) => other !== name && store.read(`${other}/${id}`) !== null)
    if (isTaken && givers.includes(name)) throw invalid('Another record has this id.')
  }
}

/**
 * The one rule for what is written into records, whether by request, by command or in the database.
 * Refuses by an error, and gives the record as it will stand.
 */
export function judge(context: Context, change: RecordChange) {
  const { collection, id, wanted, isByServer } = change
  const stored = context.store.read(`${collection.name}/${id}`)
  const before = isBranch(stored) ? stored : null
  const demand = (right: keyof Rights, record: Branch) => {
    if (!isByServer && !isAllowed(context, collection, right, record, id)) throw denied()
  }
  if (before) demand(wanted ? 'update' : 'delete', before)
  if (!wanted) return null
  if (!before) assertFreeId(context, change)

  const given = toRecord(wanted)
  const account = accountOf(context, before)
  if (given.createdBy && !isSame(given.createdBy, account.createdBy ?? null))
    throw invalid('"createdBy" is not for you to set.')
  const starting = before ?? toRecord(startValues(collection))
  const after = toRecord({ ...(before ? null : starting), ...given, ...account })
  assertFields(change, contentOf(after), contentOf(starting), before === null)
  demand(before ? 'update' : 'create', after)
  assertLinks(context, change, after, before)
  if (!isByServer) collection.check?.(context, after, before, id)
  return after
}
