import { randomUUID } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import type { Store } from '../data/store'
import type { Tokens } from '../identity/tokens'
import { mayEndRights } from '../model/rights/lost-rights'
import { FrameReader } from './frames'
import type { Listen } from './listen'
import { ListenIndex } from './listen-index'
import { type Access, Session } from './session'

const PROTOCOL = '5'
const LONGEST_FRAME = 1024 * 1024
const PATH = '/.ws'

/** The realtime database: each web socket is a session over the one store. */
export class DatabaseServer {
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: LONGEST_FRAME })
  private readonly sessions = new Set<Session>()
  private readonly index = new ListenIndex<Listen, Session>()

  constructor(
    private readonly store: Store,
    private readonly access: Access,
    private readonly tokens: Tokens,
  ) {
    store.listen((changes) => {
      for (const [listen, { owner, changed }] of this.index.affectedBy(changes))
        guard(() => owner.update(listen, changed))
      if (mayEndRights(changes)) for (const session of this.sessions) session.review()
    })
  }

  /** Answers whether the request was meant for the database. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer) {
    if (request.url?.split('?')[0] !== PATH) return false
    this.sockets.handleUpgrade(request, socket, head, (client) =>
      this.open(client, request.headers.host ?? ''),
    )
    return true
  }

  /** Cuts every connection, as a lost network does. What clients left to be written is, at once. */
  dropSockets() {
    for (const session of this.sessions) guard(() => session.close())
    for (const client of this.sockets.clients) client.terminate()
  }

  private open(client: WebSocket, host: string) {
    const send = (message: object) => {
      if (client.readyState === client.OPEN) client.send(JSON.stringify(message))
    }
    const { store, access, index, tokens } = this
    const session = new Session({ store, access, index, tokens, send })
    const frames = new FrameReader((message) => session.receive(message))
    this.sessions.add(session)
    client.on('message', (data) => {
      try {
        frames.read(data.toString())
      } catch {
        client.close(1007, 'Unreadable message')
      }
    })
    client.on('error', () => client.terminate())
    client.on('close', () => {
      this.sessions.delete(session)
      guard(() => session.close())
    })
    send({ t: 'c', d: { t: 'h', d: { ts: Date.now(), v: PROTOCOL, h: host, s: randomUUID() } } })
  }
}

/** What fails for one client is no matter of the others, nor of the one who wrote. */
function guard(work: () => void) {
  try {
    work()
  } catch (error) {
    console.error(error)
  }
}
