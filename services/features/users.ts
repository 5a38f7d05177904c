/*
 * Makes the records of a new account, changes a member's names, and settles who may see a user and
 * which of their lists a client may write. The names live in the `personnel` record, which has the
 * same id as the user; displayName in the user record is a copy, and the PATCH route changes both
 * together. The rights rest on whether the asker is that user or shares an organization with them.
 */
import type { Store } from '../data/store'
import {
  type Asker,
  type Context,
  changeRecord,
  collectionOf,
  denied,
  type Feature,
  type Input,
  isBranch,
  isMember,
  keysIn,
  linkTo,
  nobody,
} from '../model'
import { randomColor } from './shared/fields'

/**
 * The only fields that the PATCH route passes on; others in the input are ignored.
 */
const NAMES = ['name', 'firstName', 'lastName']

/**
 * Blank text and values of other types become undefined, not '', so that `??` can move on to the
 * next choice.
 */
const text = (value: unknown) => (typeof value === 'string' && value.trim()) || undefined

/** The records of a new account: the user, and the person that holds their contact data. */
export function userRecords(uid: string, profile: Input): [string, unknown][] {
  const now = Date.now()
  const [firstName, lastName] = [text(profile.firstName), text(profile.lastName)]
  // The display name comes first, then the joined names, then the e-mail address. With only the
  // first name 'Ann' the result is 'Ann', without a trailing space, because the filter drops the
  // missing part. With neither name the join gives '', which `||` passes over and `??` would keep.
  const name =
    text(profile.displayName) ?? ([firstName, lastName].filter(Boolean).join(' ') || profile.email)
  const dates = { dateCreated: now, lastUpdated: now }
  const user = linkTo('users', uid)
  const contact = { name, firstName, lastName, email: profile.email, avc: randomColor() }
  return [
    [`personnel/${uid}`, { ...contact, ...dates, user, createdBy: user }],
    [
      `users/${uid}`,
      {
        provider: 'password',
        displayName: name,
        email: profile.email,
        contactData: linkTo('personnel', uid),
        ...dates,
      },
    ],
  ]
}

/** What the sign-in tells the client about its member. */
export function profileOf(store: Store, uid: string) {
  // Without such a person the names and the address are undefined, but the id is still returned.
  const person = store.read(`personnel/${uid}`)
  const { name, firstName, lastName, email } = isBranch(person) ? person : {}
  return { id: uid, name, firstName, lastName, email, identities: [{ isSocial: false }] }
}

/** Whether the two belong to one organization, or are one and the same. */
export const isColleague = (context: Asker, uid: string) =>
  uid === context.uid ||
  keysIn(context.store.read(`users-meta/${uid}/links/organizations`)).some(
    (org) => isMember(context, org) && isMember({ ...context, uid }, org),
  )

/**
 * An empty uid stands for someone who isn't signed in, and must not match an empty key.
 */
const isSelf = ({ uid }: Context, keys: Record<string, string>) => uid !== '' && keys.uid === uid

/** Lists of users that follow from other records; all others are their own notes. */
const isKept = ({ model }: Context, list = '') =>
  [...model.collections.values()].some(
    ({ fields, belongsTo = [], mutual = [] }) =>
      belongsTo.some((one) => one.list === list && fields[one.link]?.to === 'users') ||
      mutual.some((one) => one.theirList === list && one.with === 'users'),
  )
/**
 * Lists that collections fill through belongsTo or mutual stay closed to direct writes, even by
 * the user they belong to.
 */
const isNote = (context: Context, keys: Record<string, string>) =>
  isSelf(context, keys) && !isKept(context, keys.list)

const isOwner = ({ uid }: Asker, _record: unknown, id: string) => id === uid

export const users: Feature = {
  collections: [
    {
      name: 'users',
      fields: {
        provider: { type: 'text', isFixed: true },
        displayName: { type: 'text', required: true },
        email: { type: 'text', isFixed: true },
        contactData: { type: 'link', to: 'personnel', isFixed: true },
      },
      rights: {
        read: (context, _user, id) => isColleague(context, id),
        create: nobody,
        update: isOwner,
        delete: nobody,
      },
    },
  ],
  routes: {
    // The names stand in the person that every user has.
    'PATCH /users/:user': (context, input) => {
      const { store, uid } = context
      if (input.user !== uid) throw denied()
      // Testing with `in` keeps apart a field that was not sent, which stays as it is, and one
      // that was sent empty. An input of { firstName: '' } passes on just [['firstName', '']].
      const names = NAMES.flatMap((name) => (name in input ? [[name, input[name]]] : []))
      // One transaction for both records, so that the person and the copied name don't come apart
      // when a step throws.
      store.transaction(() => {
        changeRecord(context, collectionOf(context, 'personnel'), uid, Object.fromEntries(names))
        // displayName is required, so a blank name is not copied to it.
        if (text(input.name)) store.write([[`users/${uid}/displayName`, input.name]])
      })
    },
  },
  nodes: [
    { path: 'users-meta/:uid/links/organizations', read: isSelf },
    { path: 'users-meta/:uid/links/feed', read: isSelf },
    { path: 'users-meta/:uid/links/:list/:id', read: isSelf, write: isNote },
    { path: 'users-meta/:uid/links/:list', read: isSelf, write: isNote },
    { path: 'users-meta/:uid', read: isSelf },
    { path: 'users-metrics/:uid/data/:name/isRead', read: isSelf, write: isSelf },
    { path: 'users-metrics/:uid', read: isSelf },
    { path: 'user-preferences/:uid', read: isSelf, write: isSelf },
  ],
}
