import { hash } from '../data/hash'
import { type Query, select, toQuery } from '../data/query'
import type { Store } from '../data/store'
import { type Change, join, toChange, toPath } from '../data/tree'
import { InvalidData } from '../data/value'
import type { Tokens } from '../identity/tokens'
import { ServiceError } from '../model/service-error'
import { Listen } from './listen'
import type { ListenIndex } from './listen-index'

export interface Access {
  mayRead(uid: string | null, path: string): boolean
  /** Both refuse by an error what the user may not write. */
  assertWritable(uid: string | null, changes: Change[]): void
  write(uid: string | null, changes: Change[]): void
}

interface SessionParts {
  store: Store
  access: Access
  index: ListenIndex<Listen, Session>
  tokens: Tokens
  send(message: object): void
}

interface Body {
  /** Path, query and tag. */
  p?: unknown
  q?: unknown
  t?: number
  /** Data, and the hash of the state that it was worked out from. */
  d?: unknown
  h?: string
  cred?: string
}

class Refused extends Error {
  constructor(
    readonly status: string,
    message: string,
  ) {
    super(message)
  }
}

const LONGEST_TIMER = 2 ** 31 - 1

/** One client on the socket: who it is, what it listens to, and what it leaves behind. */
export class Session {
  private uid: string | null = null
  private token: unknown
  private expiry?: NodeJS.Timeout
  private readonly listens = new Map<string, Listen>()
  private lastWill: { path: string; changes: () => Change[] }[] = []

  constructor(private readonly parts: SessionParts) {}

  /** Answers one request of the client; whatever is wrong with it is an answer too. */
  receive(message: unknown) {
    if (!isRecord(message) || message.t !== 'd' || !isRecord(message.d)) return
    const { r, a, b } = message.d
    const answer = (s: string, d: unknown = '') =>
      this.parts.send({ t: 'd', d: { r, b: { s, d } } })
    try {
      const action = actions.get(a)
      if (!action) throw new Refused('error', 'Unknown request')
      answer('ok', action(this, isRecord(b) ? b : {}))
    } catch (error) {
      if (error instanceof Refused) answer(error.status, error.message)
      else if (error instanceof ServiceError) answer('permission_denied', error.message)
      else if (error instanceof InvalidData) answer('invalid_data', error.message)
      else answer('internal_error', 'The request could not be carried out')
    }
  }

  /** Tells the client of changes that a listen sees. */
  update(listen: Listen, changed: string[]) {
    if (!this.parts.access.mayRead(this.uid, listen.path)) return this.revoke(listen)
    const push = listen.update(this.parts.store, changed)
    if (push) this.push(...push)
  }

  /** Ends with its token, and takes back the listens that the present user has no right to. */
  review() {
    if (this.uid && !this.parts.tokens.read('database', this.token)) return this.expire()
    for (const listen of this.listens.values())
      if (!this.parts.access.mayRead(this.uid, listen.path)) this.revoke(listen)
  }

  close() {
    clearTimeout(this.expiry)
    for (const listen of this.listens.values()) this.parts.index.remove(listen)
    this.listens.clear()
    for (const { changes } of this.lastWill.splice(0)) {
      try {
        this.parts.access.write(this.uid, changes())
      } catch (error) {
        // The right may have ended since, and there is nobody left to tell.
        if (!(error instanceof ServiceError)) throw error
      }
    }
  }

  signIn(token: unknown) {
    const claims = this.parts.tokens.read('database', token)
    if (!claims) throw new Refused('expired_token', 'The token is not valid, or not any more')
    this.token = token
    this.become(claims.sub)
    const left = claims.exp * 1000 - Date.now()
    if (left < LONGEST_TIMER) this.expiry = setTimeout(() => this.expire(), left).unref()
    return { auth: { uid: claims.sub } }
  }

  signOut() {
    this.become(null)
  }

  listen(body: Body) {
    const listen = new Listen(this.readable(body), toQuery(body.q), body.t)
    this.unlisten(body)
    this.listens.set(listenKey(listen.path, listen.query), listen)
    this.parts.index.add(listen, this)
    this.update(listen, [listen.path])
    return {}
  }

  unlisten(body: Body) {
    const key = listenKey(pathOf(body.p), toQuery(body.q))
    const listen = this.listens.get(key)
    if (!listen) return
    this.parts.index.remove(listen)
    this.listens.delete(key)
  }

  get(body: Body) {
    const value = this.parts.store.read(this.readable(body))
    const query = toQuery(body.q)
    return query ? select(value, query) : value
  }

  write(body: Body, isMerge: boolean) {
    // Whether a guess at the data is right is for those to know who may read it.
    if (body.h !== undefined && body.h !== hash(this.parts.store.read(this.readable(body))))
      throw new Refused('datastale', 'The data has changed in the meantime')
    this.parts.access.write(this.uid, this.changes(body, isMerge))
  }

  /** Keeps what the client wants written when it is gone; the server's clock is read only then. */
  remember(body: Body, isMerge: boolean) {
    const changes = () => this.changes(body, isMerge)
    this.parts.access.assertWritable(this.uid, changes())
    this.lastWill.push({ path: pathOf(body.p), changes })
  }

  forget(body: Body) {
    const start = `${pathOf(body.p)}/`
    this.lastWill = this.lastWill.filter(({ path }) => !`${path}/`.startsWith(start))
  }

  private changes({ p, d }: Body, isMerge: boolean): Change[] {
    const path = pathOf(p)
    const change = (place: string, input: unknown) =>
      toChange(place, input, this.parts.store.read(place))
    if (!isMerge) return [change(path, d)]
    const children = Object.entries(isRecord(d) ? d : {})
    return children.map(([child, input]) => change(join(path, pathOf(child)), input))
  }

  private become(uid: string | null) {
    clearTimeout(this.expiry)
    this.uid = uid
    this.review()
  }

  /** The client comes back with a new token and all its listens, so none is taken back here. */
  private expire() {
    this.push('ac', { s: 'expired_token', d: 'The token has expired' })
    this.uid = null
  }

  private revoke(listen: Listen) {
    this.parts.index.remove(listen)
    this.listens.delete(listenKey(listen.path, listen.query))
    this.push('c', { p: listen.path, ...(listen.query && { q: [listen.query] }) })
  }

  private readable(body: Body) {
    const path = pathOf(body.p)
    if (!this.parts.access.mayRead(this.uid, path)) throw denied()
    return path
  }

  private push(a: string, b: object) {
    this.parts.send({ t: 'd', d: { a, b } })
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

const listenKey = (path: string, query?: Query) => `${path} ${JSON.stringify(query ?? {})}`

const denied = () => new Refused('permission_denied', 'Permission denied')

function pathOf(text: unknown) {
  const path = typeof text === 'string' ? toPath(text) : null
  if (path === null) throw new Refused('invalid_path', 'No such path can exist')
  return path
}

const actions = new Map<unknown, (session: Session, body: Body) => unknown>([
  ['q', (session, body) => session.listen(body)],
  ['n', (session, body) => session.unlisten(body)],
  ['g', (session, body) => session.get(body)],
  ['p', (session, body) => session.write(body, false)],
  ['m', (session, body) => session.write(body, true)],
  ['o', (session, body) => session.remember(body, false)],
  ['om', (session, body) => session.remember(body, true)],
  ['oc', (session, body) => session.forget(body)],
  ['auth', (session, { cred }) => session.signIn(cred)],
  ['unauth', (session) => session.signOut()],
  // Statistics of the client library; nobody here reads them.
  ['s', () => ''],
])
