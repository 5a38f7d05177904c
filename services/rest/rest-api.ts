import type { Tokens } from '../identity/tokens'
import type { Command, Context, Input, Surroundings } from '../model/feature'
import { isRecord, readId } from '../model/input'
import type { HeldList } from '../model/lists/held-list'
import { type ListCall, readPage, synchronise } from '../model/lists/list-pages'
import { ListSelector } from '../model/lists/list-selector'
import { Recent } from '../model/lists/recent'
import { makeReport, toCsv } from '../model/lists/report'
import { syncRecord } from '../model/lists/sync-record'
import { matchStart } from '../model/path-pattern'
import { Reply } from '../model/reply'
import { denied } from '../model/service-error'
import { type Answer, type Call, readJson } from './call'
import { answerRecordCall, assertSeen } from './record-calls'

interface Route {
  parts: string[]
  isOpen: boolean
  command: Command
}

/** A change has all who watch a list ask at once, each in several requests that belong together. */
const MOST_HELD = 2000

/** The ids that a path gives for a pattern's names, when it fits as a whole. */
function match(pattern: string[], path: string[]) {
  const named = pattern.length === path.length ? matchStart(pattern, path) : null
  for (const id of Object.values(named ?? {})) readId(id)
  return named
}

/** Behind a proxy it says how it was asked for itself. */
const originOf = ({ host, 'x-forwarded-proto': scheme = 'http' }: Call['headers']) =>
  `${scheme}://${host}`

const countNames = ({ parts }: Route) => parts.filter((part) => part.startsWith(':')).length

/** Everything under "/api": the features' own routes, their lists, and the records. */
export class RestApi {
  private readonly routes: Route[]
  private readonly lists
  private readonly selector = new ListSelector()
  private readonly devices = new Recent<HeldList>(MOST_HELD)

  constructor(
    private readonly surroundings: Surroundings,
    private readonly tokens: Tokens,
  ) {
    const { model } = surroundings
    const toRoutes = (routes: Map<string, Command>, isOpen: boolean): Route[] =>
      [...routes].map(([pattern, command]) => ({
        parts: pattern.split(/[ /]+/),
        isOpen,
        command,
      }))
    // A route for one kind of record goes before one for all kinds.
    const routes = [...toRoutes(model.openRoutes, true), ...toRoutes(model.routes, false)]
    this.routes = routes.sort((a, b) => countNames(a) - countNames(b))
    this.lists = [...model.lists.values()].map((list) => ({ list, parts: list.path.split('/') }))
  }

  async answer(call: Call): Promise<Answer> {
    const uid = this.userOf(call.headers)
    const context: Context = { ...this.surroundings, uid, origin: originOf(call.headers) }
    const parsed = readJson(call.body)
    const input: Input = { ...call.query, ...(isRecord(parsed) ? parsed : {}) }
    if (call.headers['if-match']) assertSeen(call, context)

    for (const { parts, isOpen, command } of this.routes) {
      const named = match(parts, [call.method, ...call.path])
      if (!named) continue
      if (!isOpen) demandUser(uid)
      const result = await command(context, { ...input, ...named })
      return result instanceof Reply ? result : { status: 200, body: result ?? {} }
    }
    demandUser(uid)
    return this.answerListCall(call, context, input) ?? answerRecordCall(call, context, input)
  }

  /** The user whose valid token comes with a request, or nobody. */
  userOf({ authorization }: Call['headers']) {
    const claims = this.tokens.read('api', authorization?.replace(/^Bearer /, ''))
    return claims && this.surroundings.store.read(`users/${claims.sub}`) ? claims.sub : ''
  }

  private answerListCall({ method, path, headers }: Call, context: Context, input: Input) {
    const last = path.at(-1) ?? ''
    const action = last.startsWith('_') ? last : ''
    const answer = LIST_CALLS.get(`${method} ${action}`)
    const place = action ? path.slice(0, -1) : path
    for (const { list, parts } of answer ? this.lists : []) {
      const named = match(parts, place)
      if (!named) continue
      const { selector, devices } = this
      const [parent, device] = [named.parent ?? '', headers.authorization ?? '']
      const call = { context, selector, device, devices, list, parent, input }
      return answer?.(call, headers.accept ?? '')
    }
    return null
  }
}

const done = (body: unknown): Answer => ({ status: 200, body: body ?? '' })

/** The export of a list, as CSV or as data for a workbook; nothing where it would be empty. */
function report(call: ListCall, accept: string): Answer {
  const made = makeReport(call)
  if (made.list.length === 0) return { status: 204, body: '' }
  if (!accept.includes('text/csv')) return done(made)
  return { ...done(toCsv(made)), headers: { 'Content-Type': 'text/csv; charset=utf-8' } }
}

const LIST_CALLS = new Map<string, (call: ListCall, accept: string) => Answer>([
  ['GET ', (call, accept) => (call.list.isReport ? report(call, accept) : done(readPage(call)))],
  ['POST _sync-list', (call) => done(synchronise(call))],
  ['POST _sync', (call) => done(syncRecord(call))],
  ['GET _report', report],
])

function demandUser(uid: string) {
  if (!uid) throw denied('Sign in first.', 'failure.signed.out.message')
}
