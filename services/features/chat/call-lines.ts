import { randomBytes } from 'node:crypto'
import { eraOf } from '../../identity/accounts'
import { Tokens } from '../../identity/tokens'
import {
  type Branch,
  type Context,
  type Door,
  denied,
  isBranch,
  linkTo,
  pathTo,
  queryOf,
  readLinked,
} from '../../model'
import { mayEndRights } from '../../model/rights/lost-rights'
import { changeCall } from './followers'

/** In seconds. */
const TOKEN_LIFETIME = 24 * 3600
/** In ms: so long a call waits for whoever was given a token. */
const ARRIVAL_TIME = 60_000

/** The call service knows its tokens by a key of its own. */
const KEY = '_video-calls/key'
/** The service has had two kinds of tokens; "pairs" at this place of the database gives the older one. */
const KIND = '_video-calls/tokens'

function tokensOf({ store }: Pick<Context, 'store'>) {
  if (!store.read(KEY)) store.write([[KEY, randomBytes(32).toString('base64')]])
  const key = Buffer.from(String(store.read(KEY)), 'base64')
  return new Tokens(key, (uid) => eraOf(store, uid))
}

/** By the ids of chats: whose pages are connected to the call, and until when it waits for the first. */
const connected = new Map<string, string[]>()
const awaited = new Map<string, number>()

/** Nobody says goodbye for a page that has died, or for one that never opened. */
export const isCallRunning = ({ sessionStarted }: Branch, chat: string) =>
  sessionStarted === true && (connected.has(chat) || Number(awaited.get(chat)) > Date.now())

/** It opens a session of the call service. */
export function issueToken(context: Context, chat: string, session: string) {
  awaited.set(chat, Date.now() + ARRIVAL_TIME)
  const claims = { session_id: session, chat }
  const token = tokensOf(context).issue('video-call', context.uid, TOKEN_LIFETIME, claims)
  if (context.store.read(KIND) !== 'pairs') return token
  const expires = Math.floor(Date.now() / 1000) + TOKEN_LIFETIME
  const pairs = `session_id=${session}&connection_data=${token}&expire_time=${expires}`
  return `T1==${Buffer.from(pairs).toString('base64')}`
}

const readToken = (context: Pick<Context, 'store'>, token: string) => {
  const pairs = token.startsWith('T1==') ? Buffer.from(token.slice(4), 'base64').toString() : ''
  const data = new URLSearchParams(pairs).get('connection_data')
  return tokensOf(context).read('video-call', data ?? token)
}

/** Whom the token lets into its call, for as long as they are signed in and see the chat. */
function findCaller(context: Context, token: string) {
  const claims = readToken(context, token)
  const [uid, chat] = [claims?.sub ?? '', String(claims?.chat)]
  const link = linkTo('conversations', chat)
  return readLinked({ ...context, uid }, link) ? { uid, chat, link } : null
}

/** Each page in a call keeps a request open, which ends with it, or with its member's right to the chat. */
export const callDoor: Door = (context, request, response) => {
  const token = queryOf(request).get('token') ?? ''
  const caller = findCaller(context, token)
  if (!caller) throw denied()
  const { uid, chat, link } = caller
  const hasChat = () => isBranch(context.store.read(pathTo(link)))
  const tell = (uids: string[]) => {
    if (uids.length) connected.set(chat, uids)
    else connected.delete(chat)
    if (!hasChat()) return
    changeCall({ ...context, uid }, link, {
      sessionStarted: uids.length > 0,
      sessionParticipants: Object.fromEntries(uids.map((one) => [one, true])),
    })
  }
  response.writeHead(200, {
    'Content-Type': 'text/event-stream',
    'Access-Control-Allow-Origin': '*',
  })
  response.flushHeaders()
  const endReview = context.store.listen((changes) => {
    // Whoever deletes what a call is about does not cut it off.
    if (!mayEndRights(changes) || !hasChat() || findCaller(context, token)) return
    endReview()
    // The page asks again at once, and hears that it may not.
    response.end('retry: 0\n\n')
  })
  response.once('close', () => {
    endReview()
    const rest = [...(connected.get(chat) ?? [])]
    rest.splice(rest.indexOf(uid), 1)
    try {
      tell(rest)
    } catch (error) {
      // No request is left that could fail, and the whole server would end instead.
      console.error('The end of a call could not be stored:', error)
    }
  })
  tell([...(connected.get(chat) ?? []), uid])
}
