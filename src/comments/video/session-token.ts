import { getExpires } from '~/auth/tokens'
import { serverNow } from '~/core-utilities/server-time'

/** Stands before the data of the older tokens. */
const MARK_LENGTH = 4

/** What an older token says: pairs of names and values. Nothing for what is no such token. */
export function parseToken(token: unknown): Record<string, string | undefined> | undefined {
  if (typeof token !== 'string' || token.length <= MARK_LENGTH) return undefined
  try {
    const pairs = atob(token.slice(MARK_LENGTH)).split('&')
    return Object.fromEntries(pairs.map((pair) => pair.split('=').slice(0, 2)))
  } catch {
    return undefined
  }
}

/** The moment in ms at which a token runs out: NaN when it does not say, null for what is no token. */
function readEnd(token: unknown): number | null {
  if (typeof token !== 'string') return null
  try {
    return getExpires(token) || Number.NaN
  } catch {
    const data = parseToken(token)
    return data ? Number(data.expire_time) * 1000 : null
  }
}

/** In ms; NaN for a token without an end, and -1 for what is no token. */
export function tokenExpiresIn(token: unknown): number {
  const end = readEnd(token)
  return end === null ? -1 : end - serverNow()
}

export const isUsable = (token: unknown): token is string => !(tokenExpiresIn(token) <= 0)

/** Not so a token that nobody here can read: the call service may. */
export const hasRunOut = (token: unknown) => readEnd(token) !== null && !isUsable(token)
