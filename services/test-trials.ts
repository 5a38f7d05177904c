import { randomBytes } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Store } from './data/store'
import { type Change, Tree } from './data/tree'
import { type Branch, isBranch, type Value } from './data/value'
import { features } from './features'
import { Tokens } from './identity/tokens'
import type { Context, Surroundings } from './model'
import { Model } from './model/model'
import { ModelUpkeep } from './model/records/upkeep'
import { DatabaseAccess } from './model/rights/database-access'
import { RestApi } from './rest/rest-api'
import { addSampleData, findByName } from './sample-data'
import { Storage } from './storage/storage'

/** Stands in every id and text of a twin, and nowhere else. */
const MARK = '~'

export const isOfTwin = (data: unknown) => JSON.stringify(data ?? null).includes(MARK)

const SAMPLE_ID = /-O[\w-]{18}/g
const SAID = /"(name|title|message|description|displayName|email)":"/g

class Undone extends Error {}

export interface Outcome {
  /** What was refused has none. */
  answer?: unknown
  changes: Change[]
}

/** The sample company on a server without a network, where whatever is tried leaves nothing behind. */
export async function openTrials() {
  const folder = mkdtempSync(join(tmpdir(), 'orlin-'))
  const model = new Model(features)
  const tokens = new Tokens(randomBytes(32))
  let isTrying = false
  /** Some commands go on writing after their first answer. */
  let latest: Change[] = []
  const journal = {
    append(changes: Change[]) {
      latest.push(...changes)
      if (isTrying) throw new Undone()
    },
  }
  const store = new Store(new Tree(), journal, new ModelUpkeep(model))
  const storage = new Storage(folder, tokens)
  // Whatever is asked for lies there already, or samples would be drawn.
  storage.files.sizeOf = async () => 1
  const surroundings: Surroundings = { store, model, storage, sendMail() {} }
  store.write(model.records)
  await addSampleData(surroundings)
  const api = new RestApi(surroundings, tokens)

  const recordsIn = (collection: string) => {
    const records = store.read(collection)
    return Object.entries(isBranch(records) ? records : {}) as [string, Branch][]
  }

  /** Tells what something answers and would change, and takes it back. */
  async function attempt(work: () => unknown): Promise<Outcome> {
    const changes: Change[] = []
    let answer: unknown
    latest = changes
    isTrying = true
    try {
      store.transaction(() => {
        answer = work()
      })
    } catch (error) {
      if (!(error instanceof Undone)) return { changes: [] }
    } finally {
      isTrying = false
    }
    return Promise.resolve(answer).then(
      (answer = '') => ({ answer, changes }),
      () => ({ changes: [] }),
    )
  }

  return {
    model,
    store,
    storage,
    access: new DatabaseAccess(surroundings, { refuses: () => false }),
    contextOf: (uid: string): Context => ({ ...surroundings, uid, origin: '' }),
    idOf: (collection: string, name: string) => findByName(store, collection, name),
    recordsIn,
    attempt,

    call: (uid: string, method: string, path: string, input: object = {}) =>
      attempt(async () => {
        const headers = { authorization: uid && tokens.issue('api', uid, 60) }
        const call = { method, path: path.split('/'), query: {}, headers, isLocal: true }
        const { status, body } = await api.answer({ ...call, body: JSON.stringify(input) })
        return status < 300 ? body : Promise.reject(body)
      }),

    /** The records that lead to one, by whatever links and however far away. */
    findBelow(root: string) {
      const found = new Set([root])
      const all = [...model.collections.keys()].flatMap(recordsIn)
      for (let size = 0; size < found.size; ) {
        size = found.size
        for (const [id, record] of all) {
          const ids = JSON.stringify(record).match(SAMPLE_ID) ?? []
          if (ids.some((one) => found.has(one))) found.add(id)
        }
      }
      return found
    },

    /** Copies records with all that stands around them; gives what makes a request mean the copies. */
    addTwin(isCopied: (id: string) => boolean) {
      const toTwin = <Data>(data: Data): Data =>
        JSON.parse(
          JSON.stringify(data).replace(SAMPLE_ID, (id) => (isCopied(id) ? MARK + id.slice(1) : id)),
        )
      const roots = Object.keys(store.read('') ?? {}).filter((root) => !root.startsWith('_'))
      const copies = roots.flatMap((root) =>
        recordsIn(root).flatMap(([id, record]): [string, Value][] => {
          const copy = toTwin(id)
          const content = JSON.stringify(toTwin(record)).replace(SAID, `$&${MARK}`)
          return copy === id ? [] : [[`${root}/${copy}`, JSON.parse(content)]]
        }),
      )
      store.write(copies)
      return toTwin
    },

    close: () => rmSync(folder, { recursive: true, force: true }),
  }
}

export type Trials = Awaited<ReturnType<typeof openTrials>>
