/*
 * Fills a store with a sample company. The password is hashed first, then one transaction adds a
 * user for each role, creates the organization as the owner, makes the users its members and hands
 * the company to the samples of each feature. Features write through the same commands as clients
 * do, with "run" acting as the owner unless a role is given.
 */
import { pushId, withSteadyIds } from './data/push-id'
import type { Store } from './data/store'
import { addMember } from './features/members'
import { userRecords } from './features/users'
import { addAccount } from './identity/accounts'
import { hashPassword } from './identity/passwords'
import {
  type Context,
  isBranch,
  ROLES,
  type Role,
  type SampleCompany,
  type Surroundings,
} from './model'
import { commandOf } from './model/records/record-commands'

export { SAMPLE_INVITEE } from './features/invitations'
export const SAMPLE_PASSWORD = 'field-work'

const MEMBERS: Record<Role, { name: string; job: string }> = {
  owner: { name: 'Ines Okafor', job: 'Operations manager' },
  admin: { name: 'Tomas Berg', job: 'Network planner' },
  power_user: { name: 'Priya Nair', job: 'Site supervisor' },
  user: { name: 'Jonah Whitfield', job: 'Rigger' },
}

/**
 * Only the first space becomes a dot, and addUsers takes the first two words as first and last
 * name, so a name in MEMBERS must have exactly two words.
 */
const addressOf = (role: Role) =>
  `${MEMBERS[role].name.toLowerCase().replace(' ', '.')}@example.com`

export const SAMPLE_SIGN_INS = ROLES.map((role) => ({ email: addressOf(role), role }))

/** By its whole name or, where that is long, by how it begins. */
export function findByName(store: Store, collection: string, name: string) {
  const records = store.read(collection)
  const named = Object.entries(isBranch(records) ? records : {}).map(([id, record]) => {
    const { name: own, title, inviteeName } = isBranch(record) ? record : {}
    // A record with none of these fields gets the text "undefined" and so does not break the
    // search.
    return { id, text: String(own ?? title ?? inviteeName) }
  })
  // A whole match goes first: looking for "Mast" finds "Mast" even if "Mast 12" stands before it.
  // Among mere beginnings the first in the collection wins.
  const found =
    named.find(({ text }) => text === name) ?? named.find(({ text }) => text.startsWith(name))
  if (!found) throw new Error(`The sample data have no "${name}" in ${collection}.`)
  return found.id
}

/** A member of each role, with an account. */
function addUsers(store: Store, hash: string) {
  const users = ROLES.map((role) => {
    const uid = pushId()
    const [firstName, lastName] = MEMBERS[role].name.split(' ')
    const email = addressOf(role)
    addAccount(store, uid, email, hash)
    store.write(userRecords(uid, { firstName, lastName, email }))
    return [role, uid] as const
  })
  return Object.fromEntries(users) as Record<Role, string>
}

/** A field-work company to try the app with, made by the same commands that the app sends. */
export async function addSampleData(surroundings: Surroundings) {
  const { store, model } = surroundings
  // Hashing is awaited out here because "make" runs synchronously within the transaction. The
  // accounts share this one hash.
  const hash = await hashPassword(SAMPLE_PASSWORD)

  const make = () => {
    const uids = addUsers(store, hash)
    const as = (role: Role = 'owner'): Context => ({ ...surroundings, uid: uids[role] })
    const run: SampleCompany['run'] = (method, input, role) => {
      const command = commandOf(model, method)
      if (!command) throw new Error(`The sample data ask for "${method}", which is no command.`)
      // The command gets a copy of the input, so a sample's own object keeps its fields if the
      // command sets some.
      return command(as(role), { ...input }) as Record<string, string>
    }
    const orgId = run('organizations/create', {
      name: 'Calder Valley Field Services',
      description: 'Masts, poles and cabinets between the dales and the coast.',
    }).organizationId as string
    const profiles = ROLES.map((role) => {
      const profile = addMember(store, orgId, uids[role], role)
      run('personnel/update', { id: profile, role: MEMBERS[role].job })
      return [role, profile] as const
    })
    const company: SampleCompany = {
      orgId,
      as,
      run,
      profileOf: (role) => new Map(profiles).get(role) ?? '',
      find: (collection, name) => findByName(store, collection, name),
    }
    // Samples run in the order of the model's features, so "find" reaches what earlier ones made
    // and throws for what comes later.
    for (const { samples } of model.features) samples?.(company)
  }
  // The same records keep their ids, so that whoever is signed in stays it when they are made anew.
  store.transaction(() => withSteadyIds(make))
}
