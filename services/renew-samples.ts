import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { hash } from './data/hash'
import { isBranch, newBranch } from './data/value'
import { keysIn, linkTo, listPath, type Surroundings } from './model'
import { addSampleData } from './sample-data'

const PLACE = '_samples'
/** What using the app changes, though nobody entered anything. */
const FLEETING = new Set(['lastUpdated', 'lastOnline', 'lastSeen'])
/** The lists of those who are in an organization, a team or a private record. */
const ACCESS = ['members', 'members-personnel', 'members-teams']
/** Outlives the samples, so that a browser comes back to where it was. */
const KEPT = ['user-preferences']

/** A fingerprint of the program that makes the samples. */
function readOrigin(folder = import.meta.dirname) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  const digest = createHash('sha1')
  for (const file of files.filter((name) => /(?<!test)\.ts$/.test(name)).sort())
    digest.update(readFileSync(join(folder, file)))
  return digest.digest('base64url')
}

/** The collections of what is entered, as far as they hold anything. */
const filledIn = ({ store, model }: Surroundings) =>
  [...model.collections.keys()].filter((name) => !name.startsWith('_') && store.read(name) !== null)

/** A fingerprint of all that was entered. */
function readContent(surroundings: Surroundings) {
  const { store } = surroundings
  const content = newBranch()
  for (const name of filledIn(surroundings))
    for (const id of keysIn(store.read(name))) {
      const record = store.read(`${name}/${id}`)
      const lasting = Object.entries(isBranch(record) ? record : {}).filter(
        ([field]) => !FLEETING.has(field),
      )
      content[`${name}/${id}`] = Object.fromEntries(lasting)
    }
  return hash(content)
}

/** A fingerprint of who is in what, and in which role. */
function readAccess(surroundings: Surroundings) {
  const { store } = surroundings
  const access = newBranch()
  for (const name of filledIn(surroundings))
    for (const id of keysIn(store.read(name)))
      for (const list of ACCESS) {
        const path = listPath(linkTo(name, id), list)
        access[path] = store.read(path) ?? ''
      }
  return hash(access)
}

/**
 * Sees to it that a data folder has the present sample data, as long as it holds nothing else. Tells
 * whether it had to leave older ones in it.
 */
export async function renewSamples(surroundings: Surroundings, origin = readOrigin()) {
  const { store, model } = surroundings
  const isEmpty = filledIn(surroundings).length === 0
  if (store.read(`${PLACE}/origin`) === origin && !isEmpty) return false
  const access = store.read(`${PLACE}/access`)
  const isUntouched =
    store.read(`${PLACE}/content`) === readContent(surroundings) &&
    // Older folders don't tell of it.
    (access === null || access === readAccess(surroundings))
  if (isEmpty || isUntouched) {
    store.write(
      keysIn(store.read(''))
        .filter((name) => !KEPT.includes(name))
        .map((name) => [name, null] as const),
    )
    store.write(model.records)
    await addSampleData(surroundings)
    store.write([
      [`${PLACE}/content`, readContent(surroundings)],
      [`${PLACE}/access`, readAccess(surroundings)],
    ])
  }
  store.write([[`${PLACE}/origin`, origin]])
  return !isEmpty && !isUntouched
}
