import {
  addRecord,
  type Branch,
  type Context,
  collectionOf,
  demand,
  type Input,
  invalid,
  isBranch,
  isRecord,
  linkIn,
  linksIn,
  linkTo,
  notFound,
  profileIn,
  readId,
  readLinked,
  readText,
  setFields,
  showPicture,
} from '../../model'
import { follow, inChat } from './channels'
import { followersOf, touchFollower } from './followers'

export const COMMENTS = 'comments'
const LONGEST_MESSAGE = 2048

/** The people that a message names, each with the place of the name in the text. */
function readCallouts(context: Context, callouts: unknown, message: string) {
  if (callouts === null || callouts === undefined) return null
  if (!Array.isArray(callouts)) throw invalid('Mentions are a list.')
  const read = callouts.filter(isRecord).map(({ token, id, collection, idx }) => ({
    token: readText(token),
    id: readId(id),
    collection: collectionOf(context, collection).name,
    idx: Number(idx) || 0,
  }))
  const length = read.reduce((sum, { token }) => sum + Math.max(token.length, 1), 0)
  if (length > message.length) throw invalid('The text has no room for so many names.')
  return read
}

function readMessage(message: unknown) {
  if (typeof message !== 'string' || message === '') throw invalid('A message has a text.')
  if (message.length > LONGEST_MESSAGE) throw invalid('The message is too long.')
  return message
}

/** The user whom a person stands for. */
const userOf = ({ store }: Context, { id, collection }: { id: string; collection: string }) =>
  collection === 'personnel' ? linkIn(store.read(`personnel/${id}`), 'user')?.id : undefined

/** Those who write in a chat or are named there follow it from then on. */
function addFollowers(context: Context, chat: string, callouts: ReturnType<typeof readCallouts>) {
  const named = (callouts ?? []).flatMap((callout) => userOf(context, callout) ?? [])
  for (const uid of new Set([context.uid, ...named]))
    if (readLinked({ ...context, uid }, inChat(chat))) follow(context, chat, uid)
}

function tellFollowers(context: Context, chat: string) {
  const { store, uid } = context
  for (const follower of followersOf(store, inChat(chat))) {
    // Who has lost the right to read would look for the news in vain.
    if (!readLinked({ ...context, uid: follower }, inChat(chat))) continue
    touchFollower(store, follower)
    if (follower === uid) continue
    const latest = { id: chat, date: Date.now(), isRead: false }
    store.write([[`users-metrics/${follower}/data/latestConversation`, latest]])
  }
}

function findOwn({ store, uid }: Context, chat: string, id: string) {
  const comment = store.read(`${COMMENTS}/${id}`)
  if (linkIn(comment, 'conversation')?.id !== chat || linkIn(comment, 'createdBy')?.id !== uid)
    throw notFound()
  return linkTo(COMMENTS, id)
}

/** Adds what the caller writes; author and time are the server's. */
export function postMessage(context: Context, chat: string, input: Input) {
  const { store } = context
  const record = demand(context, inChat(chat), 'read')
  // The same message once more, as its sender heard no answer.
  if (input.id !== undefined) return findOwn(context, chat, readId(input.id))
  const message = readMessage(input.message)
  const callouts = readCallouts(context, input.callouts, message)
  return store.transaction(() => {
    const id = addRecord(context, COMMENTS, {
      message,
      callouts,
      conversation: inChat(chat),
      org: record.org,
    })
    setFields(context, inChat(chat), {
      latestComment: linkTo(COMMENTS, id),
      commentCount: Number(record.commentCount ?? 0) + 1,
    })
    addFollowers(context, chat, callouts)
    tellFollowers(context, chat)
    return linkTo(COMMENTS, id)
  })
}

export function listMessages(context: Context, chat: string) {
  demand(context, inChat(chat), 'read')
  return linksIn(context.store, inChat(chat), COMMENTS)
}

/** The people behind those who follow a chat. */
export function listFollowers(context: Context, chat: string) {
  const org = String(demand(context, inChat(chat), 'read').org)
  return followersOf(context.store, inChat(chat)).map((uid) =>
    linkTo('personnel', profileIn(context.store, org, uid) ?? uid),
  )
}

/** A user has one name and face everywhere: those of their own person. */
function showAuthor({ store }: Context, comment: Branch) {
  const { id = '' } = linkIn(comment, 'createdBy') ?? {}
  const person = store.read(`personnel/${id}`)
  const { name, avc, avatar } = isBranch(person) ? person : {}
  const picture = avatar && showPicture(avatar)
  return { id, name, avc, avatarUrl: isBranch(picture) ? picture.url : undefined }
}

export const viewOfMessage = (context: Context, comment: Branch) => ({
  type: 'TEXT',
  channel: linkIn(comment, 'conversation')?.id,
  date: comment.dateCreated,
  author: showAuthor(context, comment),
})
