import { randomUUID } from 'node:crypto'
import {
  type Context,
  demand,
  denied,
  type Input,
  invalid,
  isBranch,
  notFound,
  pathTo,
  readId,
  readLinked,
} from '../../model'
import { isCallRunning, issueToken } from './call-lines'
import { inChat } from './channels'
import { changeCall } from './followers'

/** With the caller. */
const MOST_PARTICIPANTS = 5
/** The chat, for those who read it in an organization that may call. */
function demandCalls(context: Context, input: Input) {
  const chat = inChat(readId(input.channel))
  if (context.store.read(pathTo(chat)) === null) throw notFound()
  const record = demand(context, chat, 'read')
  const permissions = context.store.read(`application-permissions/${record.org}`)
  if (!isBranch(permissions) || permissions.videoChat !== true)
    throw denied('This organization has no video calls.')
  return { chat, record }
}

/** The ids of the invited users, who must be able to read the chat. */
function readInvites(context: Context, { invites, channel }: Input) {
  if (!Array.isArray(invites)) throw invalid('Invites are a list.')
  const invited = new Set(invites.map(readId))
  invited.delete(context.uid)
  if (invited.size >= MOST_PARTICIPANTS) throw invalid('So many people do not fit into a call.')
  for (const uid of invited)
    if (!readLinked({ ...context, uid }, inChat(readId(channel))))
      throw denied('Somebody who was invited may not see what the call is about.')
  return [...invited]
}

/** The last push that each user was sent stands in the database, as nothing here reaches a device. */
const pushInvites = ({ store }: Context, invited: string[], call: object) =>
  store.write(
    invited.map((uid) => [`_pushes/${uid}`, { data: { type: 'video-chat-invite', ...call } }]),
  )

const takePart = ({ uid }: Context, session: string, others: unknown) => ({
  session,
  sessionStarted: true,
  sessionParticipants: { ...(isBranch(others) && others), [uid]: true },
})

/** Begins a call, or leads into the one that runs already. */
export function startSession(context: Context, input: Input) {
  const { chat, record } = demandCalls(context, input)
  const invited = readInvites(context, input)
  const sessionId = String(record.session ?? randomUUID())
  const others = isCallRunning(record, chat.id) ? record.sessionParticipants : null
  changeCall(context, chat, takePart(context, sessionId, others))
  pushInvites(context, invited, { channelId: chat.id, sessionId })
  return { channelId: chat.id, sessionId, sessionToken: issueToken(context, chat.id, sessionId) }
}

export function joinSession(context: Context, input: Input) {
  const { chat, record } = demandCalls(context, input)
  if (typeof record.session !== 'string') throw notFound('There is no call.')
  changeCall(context, chat, takePart(context, record.session, record.sessionParticipants))
  return { sessionId: record.session, sessionToken: issueToken(context, chat.id, record.session) }
}

export function inviteToSession(context: Context, input: Input) {
  const { chat, record } = demandCalls(context, input)
  if (!isCallRunning(record, chat.id)) throw notFound('There is no call.')
  const call = { channelId: chat.id, sessionId: record.session }
  pushInvites(context, readInvites(context, input), call)
  return {}
}

/** Whoever leaves last ends the call. */
export function leaveSession(context: Context, input: Input) {
  const { chat, record } = demandCalls(context, input)
  const { [context.uid]: _own, ...others } = isBranch(record.sessionParticipants)
    ? record.sessionParticipants
    : {}
  const isRunning = Object.keys(others).length > 0
  changeCall(context, chat, { sessionStarted: isRunning, sessionParticipants: others })
  return {}
}

/** Recordings would be made by the call service. */
export function changeRecording(context: Context, input: Input) {
  demandCalls(context, input)
  return {}
}
