import { type Branch, isBranch, type Value } from '../../data/value'
import type { Asker, Collection, Link, Right, Rights } from '../feature'
import { follow, inOrg, linkIn, linkTo, pathTo } from '../links'
import { denied } from '../service-error'
import { isMember, lastEnd, roleIn } from './membership'
import { untilNextWrite } from './memory'
import { adminForm, lockedForm, PERMISSIONS, type Permission } from './role-table'

const ORGANIZATIONS = 'organizations'
const LOCKED = new Set<unknown>(['complete', 'approved', 'cancelled'])

/** What decides who may do what with a record. */
interface Standing {
  org: string
  /** The organization or private record whose members' roles count. */
  decider: Link
  /** Finished, or part of something finished. */
  isLocked: boolean
}

const standings = untilNextWrite<Standing | null>()

const standingOf = (context: Asker, link: Link) =>
  standings(context.store, pathTo(link), (path) =>
    findStanding(context, link, context.store.read(path)),
  )

/** The record may differ from the stored one: it is judged as it would stand. */
function findStanding(context: Asker, link: Link, record: Value | null): Standing | null {
  const { model, store } = context
  const collection = model.collections.get(link.collection)
  if (!isBranch(record) || !collection) return null
  if (link.collection === ORGANIZATIONS) return { org: link.id, decider: link, isLocked: false }
  const above = standingAbove(context, collection, record)
  if (!above) return null
  const { privacy } = collection
  const template = privacy?.template && follow(collection, record, privacy.template)
  const isTemplatePrivate = template && store.read(`${pathTo(template)}/isPrivate`) === true
  const own = isTemplatePrivate ? template : privacy && record.isPrivate === true && link
  const isLocked = LOCKED.has(record.status)
  if (!own && !isLocked) return above
  return { ...above, decider: own || above.decider, isLocked: isLocked || above.isLocked }
}

/** Whether all who see the one record see the other too: it needs no members of its own for that. */
export function isSeenWith(context: Asker, link: Link, other: Link) {
  const decider = standingOf(context, link)?.decider
  if (!decider || decider.collection === ORGANIZATIONS) return true
  const beside = standingOf(context, other)?.decider
  return beside !== undefined && pathTo(beside) === pathTo(decider)
}

function standingAbove(context: Asker, collection: Collection, record: Branch) {
  const above = collection.partOf && follow(collection, record, collection.partOf)
  return above ? standingOf(context, above) : null
}

/** Roles have the same names everywhere; each kind of target says what they allow there. */
function grants({ store, uid }: Asker, target: Link, permission: string) {
  const role = roleIn(store, target, uid)
  const scope = target.collection === ORGANIZATIONS ? '' : `-${target.collection}`
  return (
    role !== null &&
    store.read(`_roles${scope}-meta/${role}/links/permissions/${permission}`) === true
  )
}

/** Some permissions reach into private records from the organization around them. */
const allowsAdmin = (context: Asker, { org }: Standing, permission: Permission) =>
  PERMISSIONS.has(adminForm(permission)) && grants(context, inOrg(org), adminForm(permission))

function allows(context: Asker, standing: Standing, permission: Permission) {
  const { org, decider, isLocked } = standing
  if (!isMember(context, org)) return false
  if (allowsAdmin(context, standing, permission)) return true
  const locked = lockedForm(permission)
  return grants(context, decider, isLocked && PERMISSIONS.has(locked) ? locked : permission)
}

const sights = untilNextWrite<boolean>()

/** Private records show themselves to their members and to those who manage their access. */
const isVisible = (context: Asker, standing: Standing) =>
  sights(context.store, `${context.uid}/${pathTo(standing.decider)}`, () => {
    const { org, decider } = standing
    const access = context.model.collections.get(decider.collection)?.privacy?.access
    if (access && allows(context, standing, access)) return true
    return isMember(context, org) && roleIn(context.store, decider, context.uid) !== null
  })

/**
 * Whether the caller may do something with a record or, for what is new, within it. Their role in the
 * organization decides or, in and below a private record, their role there. For finished work the
 * permission's own form is asked by itself.
 */
export function may(context: Asker, permission: Permission, target: Link) {
  const standing = standingOf(context, target)
  return standing !== null && allows(context, standing, permission)
}

/** Whether they may by their role in the organization, whatever the private record says. */
export function mayAsAdmin(context: Asker, permission: Permission, target: Link) {
  const standing = standingOf(context, target)
  return standing !== null && allowsAdmin(context, standing, permission)
}

const finished = () => denied('This work is finished.', 'failure.locked.message')

/** Whether a record is finished, or part of something finished. */
export const isLocked = (context: Asker, link: Link) => standingOf(context, link)?.isLocked === true

/** For what nobody means to do to finished work, though their role would let them. */
export function demandOpen(context: Asker, link: Link) {
  if (isLocked(context, link)) throw finished()
}

export function demandPermission(context: Asker, permission: Permission, target: Link) {
  const standing = standingOf(context, target)
  if (standing && allows(context, standing, permission)) return
  // Whoever may do it while the work goes on is told that it is over.
  const isTooLate = standing && allows(context, { ...standing, isLocked: false }, permission)
  throw isTooLate ? finished() : denied()
}

/** Asks for a right to a record, as it stands or would stand; a new one has no standing yet. */
export function holds(
  context: Asker,
  collection: Collection,
  right: Right | undefined,
  record: Branch,
  id: string,
  isNew = false,
) {
  if (context.uid === '') return false
  const answer = typeof right === 'function' ? right(context, record, id) : right
  if (typeof answer === 'boolean') return answer
  const standing = isNew
    ? standingAbove(context, collection, record)
    : findStanding(context, linkTo(collection.name, id), record)
  if (!standing) return false
  return answer ? allows(context, standing, answer) : isVisible(context, standing)
}

/** Whether the caller has one of a collection's own rights to a record. */
export const isAllowed = (
  context: Asker,
  collection: Collection,
  name: keyof Rights,
  record: Branch,
  id: string,
) => holds(context, collection, collection.rights[name], record, id, name === 'create')

/** The record that a link names, if there is one that the caller sees. */
export function readLinked(context: Asker, link: Link | null): Branch | null {
  const collection = link && context.model.collections.get(link.collection)
  const record = collection && context.store.read(pathTo(link))
  return isBranch(record) && collection && isAllowed(context, collection, 'read', record, link.id)
    ? record
    : null
}

/** For a deletion that takes others along: nobody takes what is hidden from them. */
export const seesAll = (context: Asker, links: readonly Link[]) =>
  links.every((link) => readLinked(context, link) !== null)

/**
 * The moment up to which the caller saw a record after another moment: when they lost it next, infinite
 * if they see it still, null if they didn't see it then.
 */
export function seenUntil(context: Asker, link: Link, since: number): number | null {
  const { store, uid } = context
  const standing = standingOf(context, link)
  if (!standing) return null
  const around = [inOrg(standing.org), standing.decider]
  const ends = around.map((one) => lastEnd(store, one, uid))
  const wasIn = around.every((one, at) => ends[at] !== null || roleIn(store, one, uid) !== null)
  const next = ends.filter((end) => end !== null && end >= since) as number[]
  if (wasIn && next.length > 0) return Math.min(...next)
  return readLinked(context, link) ? Number.POSITIVE_INFINITY : null
}

/** The organization that a record belongs to, itself or by what it is part of. */
export const orgAround = (context: Asker, link: Link, record: Value | null) =>
  findStanding(context, link, record)?.org ?? ''

/** The id of the organization that a record names. */
export const orgOf = (record: Value | null | undefined) =>
  (linkIn(record, 'organization') ?? linkIn(record, 'org', ORGANIZATIONS))?.id ?? ''

export const nobody = () => false
export const everyone = () => true
/** All members of the organization that the record names. */
export const members = (context: Asker, record: Branch) => isMember(context, orgOf(record))
/** Whoever the record names as its user. */
export const isOwn = ({ uid }: Asker, record: Branch) => linkIn(record, 'user')?.id === uid
