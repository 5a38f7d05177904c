import type { MessageKey } from '~/i18n/en'
import { hasValidToken } from './api-token'
import {
  ERROR_400,
  ERROR_500,
  getDeleteErrorMessage,
  getErrorStatus,
  getNamedMessage,
} from './i18n/error-messages'

/** What is refused at once without a network rejects with this. */
export const OFFLINE = { code: 'default.error.offline.message' } satisfies { code: MessageKey }

/** What was edited has been deleted, here or elsewhere. */
export const GONE = { code: 'failure.gone.message' } satisfies { code: MessageKey }

/** Ends a save whose member would rather go on editing, or has cancelled. Nobody has to be told. */
export const EDITING_GOES_ON = new Error('The member goes on editing')

/** How the browsers say that there was no network. */
const NO_NETWORK =
  /^TypeError: (Failed to fetch|Load failed|NetworkError when attempting to fetch resource)/

/** The names and the number by which the stores of browsers and phones say that they are full. */
const FULL: unknown[] = ['QuotaExceededError', 'QUOTA_EXCEEDED_ERR', 10]

/** Fails a command that was not answered, or could not be sent. */
export class NoAnswer {
  constructor(readonly message: string) {}
}

export const hasNoAnswer = (error: unknown) =>
  error instanceof NoAnswer ||
  NO_NETWORK.test(String(error)) ||
  getNamedMessage(error) === OFFLINE.code ||
  getErrorStatus(error) === 0

/** The database refuses by a word, all others by a number. */
const readStatus = (error: unknown) =>
  Object(error).code === 'PERMISSION_DENIED' ? 403 : getErrorStatus(error)

export const isDeviceFull = (error: unknown) => {
  const { name, fileError, code } = Object(error)
  return [name, fileError, code].some((sign) => FULL.includes(sign))
}

/** The network or the server failed. */
export const isOutage = (status?: number) =>
  status === 0 || (status !== undefined && status >= 500 && status <= 599)

/** An outage that another try may find over. A 501 stays: the server lacks the operation. */
export const isRecoverable = (status?: number) => isOutage(status) && status !== 501

/** Too slow, too early, or too much at once. */
const UNTIMELY = [408, 425, 429]

export type Failure =
  /** Says nothing against what was sent: another try may do better. */
  | 'passing'
  /** It waits for its member to sign in. */
  | 'signed out'
  | 'not allowed'
  /** Another try changes nothing, unless something else has changed. */
  | 'refused'
  | 'unknown'

/** The reason that the server gives, itself or in the body of its answer. */
const getReason = (error: unknown) =>
  getNamedMessage(error) ?? getNamedMessage(Object(error).response)

const SIGNED_OUT = 'failure.signed.out.message' satisfies MessageKey

/** A new password ends the tokens of other devices before their time. */
const hasLostToken = (error: unknown) => !hasValidToken() || getReason(error) === SIGNED_OUT

/** What a failure means for the work that it has stopped. */
export function judgeFailure(error: unknown): Failure {
  if (hasNoAnswer(error)) return 'passing'
  const status = readStatus(error)
  if (isDeviceFull(error) || (!status && getNamedMessage(error))) return 'refused'
  // What never went out has no status, and lacked most likely just that.
  if ((!status || status === 401) && hasLostToken(error)) return 'signed out'
  if (!status) return 'unknown'
  if (isRecoverable(status) || UNTIMELY.includes(status)) return 'passing'
  return status === 401 || status === 403 ? 'not allowed' : 'refused'
}

/** Whether it was decided against the work: only its member can do something about that. */
export const isFinal = (error: unknown) => ['not allowed', 'refused'].includes(judgeFailure(error))

/** Sessions run out, and records go, or the right to them. */
const ORDINARY = [401, 403, 404, 410]

/** Whether a failure is one to look into, and no part of a day's work. */
export const isFault = (error: unknown) =>
  error !== EDITING_GOES_ON &&
  !hasNoAnswer(error) &&
  getNamedMessage(error) !== GONE.code &&
  !ORDINARY.includes(readStatus(error) ?? 0)

/** Whether an answer of the server says that nothing was done. */
export const isRefusal = (reply: unknown) => Number(getErrorStatus(reply)) >= 400

const LONGEST_DELAY = 300_000

/** How long to wait, in ms, after so many failures in a row. */
export const getRetryDelay = (failures: number) => Math.min(failures * 5000, LONGEST_DELAY)

const LOCKED: MessageKey = 'failure.locked.message'

const REASONS = new Map<number | undefined, MessageKey>([
  [400, ERROR_400],
  [404, 'failure.gone.message'],
  [409, 'failure.approved.message'],
  [410, 'failure.gone.message'],
  [423, LOCKED],
  [500, ERROR_500],
])

const SENTENCES: Partial<Record<Failure, MessageKey>> = {
  passing: 'failure.server.message',
  'signed out': SIGNED_OUT,
  'not allowed': 'failure.permission.message',
}

/**
 * What the member reads: the reason that the server names, or else that of the status. The caller may
 * have a sentence of its own for failures without any.
 */
export function getFailureMessage(error: unknown, otherwise: string = ERROR_500): string {
  if (hasNoAnswer(error)) return OFFLINE.code
  if (isDeviceFull(error)) return 'failure.device.full.message'
  const failure = judgeFailure(error)
  const named = getReason(error)
  if (named && named !== ERROR_500 && failure !== 'signed out') return named
  return REASONS.get(readStatus(error)) ?? SENTENCES[failure] ?? otherwise
}

/** What the member reads of a deletion that has failed; the message names what stays by its `label`. */
export const getDeletionMessage = (error: unknown): MessageKey => {
  if (hasNoAnswer(error)) return OFFLINE.code
  // Whoever may delete open work lacks no permission: it was finished meanwhile.
  if (getReason(error) === LOCKED) return LOCKED
  return getDeleteErrorMessage(getErrorStatus(error))
}
