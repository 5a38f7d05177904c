import type { Store } from '../../data/store'
import {
  type Branch,
  type Context,
  channelPath,
  keysIn,
  type Link,
  linkTo,
  listPath,
  setFields,
} from '../../model'

/** Tells a user's devices that something has changed in the chats that they follow. */
export const touchFollower = (store: Store, uid: string) =>
  store.touch(channelPath(linkTo('users', uid), 'chat-channels'))

export const followersOf = (store: Store, chat: Link) =>
  keysIn(store.read(listPath(chat, 'subscribers')))

/** Whoever follows the chat sees that it has a call, and that the call is over. */
export function changeCall(context: Context, chat: Link, fields: Branch) {
  setFields(context, chat, fields)
  for (const uid of followersOf(context.store, chat)) touchFollower(context.store, uid)
}
