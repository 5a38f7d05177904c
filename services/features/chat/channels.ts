import {
  addRecord,
  type Branch,
  type Context,
  channelPath,
  collectionOf,
  demand,
  type Input,
  isBranch,
  keysIn,
  type Link,
  linkIn,
  linkTo,
  listPath,
  nameOf,
  notFound,
  orgAround,
  pathTo,
  readId,
  readLinked,
  readText,
  setFields,
  showRecord,
} from '../../model'
import { nameOfJoin } from '../shared/joined-assets'
import { isCallRunning } from './call-lines'
import { followersOf, touchFollower } from './followers'

export const CONVERSATIONS = 'conversations'

/** What can have a chat, by the word that stands before its name in lists. */
const TAGS = new Map([
  ['organizations', 'org'],
  ['projects', 'project'],
  ['assets', 'asset'],
  ['asset-projects', 'asset'],
  ['tasks', 'task'],
  ['asset-tasks', 'task'],
  ['file-requirements', 'req'],
  ['form-requirements', 'req'],
  ['asset-file-requirements', 'req'],
  ['asset-form-requirements', 'req'],
  ['file-assets', 'file'],
  ['personnel', 'person'],
  ['teams', 'team'],
])

export const COMMENTABLE = [...TAGS.keys()]

export const inChat = (id: string) => linkTo(CONVERSATIONS, id)

/** A chat is called as what it is about, whatever anybody sends; one of an asset also names the project. */
function nameOfChat(context: Context, target: Link) {
  const record = context.store.read(pathTo(target))
  return target.collection === 'asset-projects' && isBranch(record)
    ? nameOfJoin(context.store, record)
    : nameOf(context, target)
}

/** What the chat's record is part of. */
function nameOfParent(context: Context, target: Link) {
  const { partOf } = collectionOf(context, target.collection)
  const parent = partOf && linkIn(context.store.read(pathTo(target)), partOf)
  return parent ? nameOf(context, parent) : null
}

/** The names of today, whatever they were when the chat was made. */
function namesOf(context: Context, chat: Branch): Branch {
  const target = linkIn(chat, 'target')
  const name = target && nameOfChat(context, target)
  const parentName = target && nameOfParent(context, target)
  const metadata = { ...Object(chat.metadata), ...(parentName && { parentName }) }
  return { ...(name && { name }), metadata }
}

/** An asset that comes back into a project has its old id, and a new chat. */
function forgetReadMarks({ store }: Context, id: string) {
  const marks = keysIn(store.read('users'))
    .map((uid) => `${listPath(linkTo('users', uid), 'conversation-metrics')}/${id}`)
    .filter((path) => store.read(path) !== null)
  store.write(marks.map((path) => [path, null]))
}

/** The chat of a record, which has its id. It is made when somebody first wants it. */
export function linkChat(context: Context, input: Input) {
  const target = linkTo(readText(input.collection), readId(input.id))
  const tagName = TAGS.get(target.collection)
  if (!tagName) throw notFound()
  const record = demand(context, target, 'read')
  const chat = context.store.read(pathTo(inChat(target.id)))
  if (chat && linkIn(chat, 'target')?.collection !== target.collection) throw notFound()
  if (!chat) {
    forgetReadMarks(context, target.id)
    addRecord(
      context,
      CONVERSATIONS,
      {
        target,
        org: orgAround(context, target, record),
        name: nameOfChat(context, target),
        commentCount: 0,
        metadata: { tagName },
      },
      { id: target.id },
    )
  }
  return showChat(context, target.id)
}

export function showChat(context: Context, id: unknown) {
  const link = inChat(readId(id))
  if (context.store.read(pathTo(link)) === null) throw notFound()
  return showRecord(context, link, demand(context, link, 'read'))
}

export function renameChat(context: Context, id: unknown) {
  const link = inChat(readId(id))
  const target = linkIn(demand(context, link, 'read'), 'target')
  const name = target && nameOfChat(context, target)
  if (name) setFields(context, link, { name })
  return showChat(context, id)
}

const followedPath = (uid: string) => listPath(linkTo('users', uid), 'conversations-subscriptions')

export function follow({ store }: Context, id: string, uid: string, isWanted = true) {
  const isFollowing = followersOf(store, inChat(id)).includes(uid)
  if (isFollowing === isWanted) return
  store.write([
    [`${listPath(inChat(id), 'subscribers')}/${uid}`, isWanted || null],
    [`${followedPath(uid)}/${id}`, isWanted || null],
  ])
  store.touch(channelPath(inChat(id), 'data'))
  touchFollower(store, uid)
}

export const changeSubscription = (isWanted: boolean) => (context: Context, input: Input) => {
  const id = readId(input.channel)
  // Whoever lost the right to read can still leave.
  if (isWanted) demand(context, inChat(id), 'read')
  follow(context, id, context.uid, isWanted)
  return readLinked(context, inChat(id)) ? showChat(context, id) : null
}

/** What the list of a member's chats says of the last message. */
function showLatest(context: Context, chat: Branch) {
  const link = linkIn(chat, 'latestComment')
  const comment = link && context.store.read(pathTo(link))
  if (!isBranch(comment)) return undefined
  const author = linkIn(comment, 'createdBy')
  return {
    author: author && nameOf(context, linkTo('personnel', author.id)),
    message: comment.message,
    date: comment.dateCreated,
  }
}

export const viewOfChat = (context: Context, chat: Branch, id: string) => ({
  ...namesOf(context, chat),
  subscribers: followersOf(context.store, inChat(id)),
  latestComment: showLatest(context, chat),
  sessionStarted: isCallRunning(chat, id),
})

/** The chats of the caller, of all organizations, as far as they may still read them. */
export const listFollowed = (context: Context) =>
  keysIn(context.store.read(followedPath(context.uid))).flatMap((id) => {
    const chat = readLinked(context, inChat(id))
    return chat ? [{ ...inChat(id), record: { ...chat, ...namesOf(context, chat) } }] : []
  })
