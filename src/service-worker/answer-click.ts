/*
 * Closes a clicked notification, then opens the call it invites to or, for other actions, brings
 * an app window forward.
 */
import { type CallInvitation, readInvitation } from './push-contract'
import { VIDEO_ANSWER } from './show-push'
import type { WorkerScope } from './worker-scope'

/**
 * Encoding keeps a slash within an id from splitting the path: 's/1' becomes 's%2F1'.
 */
const getCallAddress = ({ channelId, sessionId }: CallInvitation) =>
  `/#/video-chat/${encodeURIComponent(channelId)}/${encodeURIComponent(sessionId)}`

interface Click {
  action: string
  notification: { data: unknown; close(): void }
}

/** Goes to the call that somebody answers; whoever rejects one comes back to the app. */
export async function answerClick(
  { clients }: Pick<WorkerScope, 'clients'>,
  { action, notification }: Click,
  appAddress: string,
) {
  notification.close()
  // An empty action is a click on the notification itself, not on a button. Without a whole
  // invitation, no window opens.
  if (action === VIDEO_ANSWER || action === '') {
    const invitation = readInvitation(notification.data)
    return invitation && clients.openWindow?.(getCallAddress(invitation))
  }
  const windows = await clients.matchAll({ type: 'window', includeUncontrolled: true })
  console.log('total windowClients = ', windows.length)
  const [first] = windows
  const focused = windows.find((window) => window.focused) ?? first
  return focused?.focus ? focused.focus() : clients.openWindow?.(appAddress)
}
