import { expiresIn } from '~/auth/tokens'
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

/** In ms; NaN for a token without an end, and -1 for what is no token. */
export function tokenExpiresIn(token: unknown): number {
  if (typeof token !== 'string') return -1
  try {
    const left = expiresIn(token)
    return left === false ? Number.NaN : left
  } catch {
    const data = parseToken(token)
    return data ? Number(data.expire_time) * 1000 - serverNow() : -1
  }
}

export const isUsable = (token: unknown): token is string => !(tokenExpiresIn(token) <= 0)
