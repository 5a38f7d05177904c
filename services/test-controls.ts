import type { Store } from './data/store'
import type { DatabaseServer } from './database/database-server'
import type { Fault, Faults } from './faults'
import { ServiceError } from './model/service-error'
import { type Answer, type Call, readJson } from './rest/call'

export interface Mail {
  to: string
  text: string
}

interface Parts {
  store: Store
  database: DatabaseServer
  faults: Faults
  settings: { tokenLifetime: number }
  calls: Call[]
  mail: Mail[]
}

type TestControls = ReturnType<typeof makeTestControls>

/** What tests may see, change and break in a running server. */
export const makeTestControls = ({ store, database, faults, settings, calls, mail }: Parts) => ({
  /** The stored value at a path of the database, or null. */
  read: (path: string): unknown => structuredClone(store.read(path)),
  /** Changes any nodes, as the server itself would: lists and change channels follow. */
  write: (changes: Record<string, unknown>) => store.write(Object.entries(changes)),

  /** Lets the next requests to a path fail, come late or be cut off. */
  addFault: (fault: Fault) => faults.add(fault),
  /** Refuses a database path to everyone; a listen there ends at its next change. */
  refuse: (path: string) => faults.refuse(path),
  clearFaults: () => faults.clear(),
  dropSockets: () => database.dropSockets(),
  /** For the tokens of later sign-ins, in seconds. */
  setTokenLifetime: (seconds: number) => {
    settings.tokenLifetime = seconds
  },

  /** The requests so far whose path begins so, such as "/api/error-log". */
  callsTo: (path: string) => calls.filter((call) => `/${call.path.join('/')}`.startsWith(path)),
  /** The texts that would have gone to an address by mail. */
  mailTo: (address: string) => mail.filter(({ to }) => to === address).map(({ text }) => text),
})

/** The controls for tests in a browser: POST "/_test/<name>" with a JSON list of arguments. */
export function answerTestCall(controls: TestControls, { path, body, isLocal }: Call): Answer {
  const control = new Map<string, unknown>(Object.entries(controls)).get(path[1] ?? '')
  const input = readJson(body)
  if (!isLocal || typeof control !== 'function' || !Array.isArray(input))
    throw new ServiceError(404, 'There is no such control.')
  return { status: 200, body: JSON.stringify(control(...input) ?? null) }
}
