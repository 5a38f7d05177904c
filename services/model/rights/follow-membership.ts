import type { Store } from '../../data/store'
import { isBranch, isSame, type Value } from '../../data/value'
import type { Link, StoredModel } from '../feature'
import { channelPath, linkIn, linksIn, linkTo, listPath, pathTo } from '../links'
import type { Model } from '../model'
import { MEMBERS, noteEnd, profileIn } from './membership'
import { readLinked } from './permissions'
import { renewMembers, renewPrivateAccess } from './private-access'
import { renewSight } from './renew-sight'

/** An entry of somebody who is in an organization, a team or a private record. */
const ENTRY = /^([^/]+)-meta\/([^/]+)\/links\/(members(?:-personnel|-teams)?)\/([^/]+)/

/** The entry that a path leads to or into. */
export const membershipAt = (path: string) => ENTRY.exec(path)?.[0] ?? null

interface Change extends StoredModel {
  /** Where somebody is or was a member. */
  target: Link
  list: string
  /** The user, person or team. */
  id: string
  wasIn: boolean
  isIn: boolean
}

/** The user whom a change is about; of a person who is deleted, their organization tells. */
const userOf = ({ store, target, list, id }: Change) => {
  if (list !== MEMBERS) return undefined
  return target.collection === 'teams' ? linkIn(store.read(`personnel/${id}`), 'user')?.id : id
}

/** The member has the record in a list, too. */
function keepTheirList({ model, store, target, list, id, wasIn, isIn }: Change) {
  const { mutual = [] } = model.collections.get(target.collection) ?? {}
  const shared = mutual.find((one) => one.list === list)
  if (!shared || wasIn === isIn) return
  const path = `${listPath(linkTo(shared.with, id), shared.theirList)}/${target.id}`
  store.write([[path, isIn || null]])
}

/** Whoever administrates the organization may see a private record without being in it. */
function noteLoss({ model, store, target, list, id, isIn }: Change) {
  if (isIn || list !== MEMBERS || target.collection === 'teams') return
  store.afterwards(`loss of ${target.id} by ${id}`, () => {
    const isDeleted = store.read(pathTo(target)) === null
    if (!isDeleted && !readLinked({ model, store, uid: id }, target)) noteEnd(store, target, id)
  })
}

/** People and teams bring the users behind them into private records. */
function letIntoRecords({ store, target, list, id }: Change) {
  if (list !== MEMBERS) return renewMembers(store, target)
  if (target.collection === 'teams') return renewPrivateAccess(store, target)
  const profile = target.collection === 'organizations' && profileIn(store, target.id, id)
  if (!profile) return
  // A contact who becomes a user brings along what they and their teams got access to.
  const person = linkTo('personnel', profile)
  for (const member of [person, ...linksIn(store, person, 'teams')])
    renewPrivateAccess(store, member)
}

/** Has the screens that show people, or what the member sees now or no longer, ask for it again. */
function renewScreens({ model, store, target, list, id, wasIn }: Change) {
  if (list !== MEMBERS) return
  if (target.collection === 'teams') return store.touch(channelPath(target, 'data'))
  if (target.collection === 'organizations') {
    store.touch(channelPath(target, 'people'))
    store.touch(channelPath(linkTo('users', id), 'organizations'))
    // Who has just joined has nothing of it on a screen yet.
    if (!wasIn) return
  }
  store.afterwards(`sight of ${target.id}`, () => renewSight({ model, store }, target))
}

/** What the features do for the member needs all rights as they are in the end. */
function tellFeatures(change: Change) {
  const { model, store } = change
  const uid = userOf(change)
  if (uid === undefined) return
  store.afterwards(`membership of ${uid}`, () => {
    for (const { afterMembership } of model.features) afterMembership?.({ model, store, uid })
  })
}

/** All that follows from a membership that begins or ends, or has another role. */
const CONSEQUENCES = [keepTheirList, noteLoss, letIntoRecords, renewScreens, tellFeatures]

const standingIn = (entry: Value | null) =>
  isBranch(entry) ? `${entry.isActive} ${linkIn(entry, 'role')?.id}` : null

/** The one place that hears of all memberships, whoever changes them and by whichever way. */
export function followMembership(
  model: Model,
  store: Store,
  path: string,
  before: Value | null,
  after: Value | null,
) {
  const [, collection = '', record = '', list = '', id = ''] = ENTRY.exec(path) ?? []
  if (isSame(standingIn(before), standingIn(after))) return
  const target = linkTo(collection, record)
  const change = { model, store, target, list, id, wasIn: before !== null, isIn: after !== null }
  for (const follow of CONSEQUENCES) follow(change)
}
