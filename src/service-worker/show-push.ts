/*
 * Turns the text of a push into a browser notification. Text that does not parse to a record
 * counts as an empty push, missing fields get defaults, and a call invitation gains two buttons
 * and carries its data along. A failed display is only logged, so the returned promise still
 * fulfils.
 */
import { isRecord } from '~/core-utilities/is-record'
import { PushType } from './push-contract'
import type { PushNotificationOptions, WorkerScope } from './worker-scope'

export const VIDEO_ANSWER = 'VIDEO_ANSWER'
export const VIDEO_REJECT = 'VIDEO_REJECT'

interface Push {
  title?: string
  body?: string
  tag?: string
  data?: { type?: string }
}

/** Whatever else comes is a push too, and the browser wants to see it told. */
function readPush(text = ''): Push {
  try {
    const push: unknown = JSON.parse(text)
    return isRecord<Push>(push) ? push : {}
  } catch {
    return {}
  }
}

const isInvitation = ({ data }: Push) => data?.type === PushType.CALL

export async function showPush({ registration }: Pick<WorkerScope, 'registration'>, text?: string) {
  const push = readPush(text)
  // Defaults replace only undefined, so a title of null is passed on as null. Pushes without a tag
  // share 'push', and the newer replaces the older.
  const { title = 'Orlin Projects', body = 'You have an update!', tag = 'push', data } = push
  const options: PushNotificationOptions = { body, icon: '/icon.png', tag }
  if (isInvitation(push)) {
    options.actions = [
      { action: VIDEO_ANSWER, title: 'Answer' },
      { action: VIDEO_REJECT, title: 'Reject' },
    ]
    options.data = data
  }
  try {
    await registration.showNotification(title, options)
  } catch (error) {
    console.error('Failed to display push notification', error)
  }
}
