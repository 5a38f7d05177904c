import { getFailureMessage, isFinal } from '~/core-utilities/failures'
import type { MessageKey } from '~/i18n/en'
import { type CallState, REFUSED } from './call-session'

/** What keeps a member from a call. */
export interface CallProblem {
  /** A message key. */
  reason: string
  /** Waiting does not help. */
  isFinal: boolean
}

/** How browsers and the call service name what is wrong with a camera or microphone. */
const DEVICE_FAILURES: [signs: RegExp, reason: MessageKey][] = [
  [/NotAllowed|ACCESS_DENIED/, 'video.chat.device.refused.message'],
  [/NotFound|NO_DEVICES/, 'video.chat.device.missing.message'],
]

const findDeviceReason = (err: unknown) =>
  DEVICE_FAILURES.find(([signs]) => signs.test(String(Object(err).name)))?.[1] ??
  'video.chat.device.busy.message'

/** Of the way into a call: its token first, then the connection, then one's own camera. */
export function findProblem(
  { connected, err }: Pick<CallState, 'connected' | 'err'>,
  tokenError: unknown,
): CallProblem | undefined {
  if (tokenError) return { reason: getFailureMessage(tokenError), isFinal: isFinal(tokenError) }
  if (err === REFUSED) return { reason: REFUSED.code, isFinal: true }
  if (!err) return undefined
  if (connected) return { reason: findDeviceReason(err), isFinal: true }
  const reason = navigator.onLine ? 'failure.server.message' : 'default.offline.message'
  return { reason, isFinal: false }
}
