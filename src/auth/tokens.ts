import { jwtDecode } from 'jwt-decode'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { learnServerTime, serverNow } from '~/core-utilities/server-time'
import { authCacheService } from '~/core-utilities/storage'

/** What is kept of a sign-in on the device. */
export const PROFILE = 'profile'
export const TOKEN = 'token'
export const FIREBASE_TOKEN = 'firebase_token'
export const REFRESH_TOKEN = 'refresh_token'

export const VALID = '@@token/VALID'
/** Half an hour left, or less. */
export const EXPIRING = '@@token/EXPIRING'
export const EXPIRED = '@@token/EXPIRED'

export const MIN = 60_000
const EXPIRING_TIME = 30 * MIN

/** The moment in ms at which a token runs out, or false when it does not say. */
export const getExpires = (token: string) => Number(jwtDecode(token).exp) * 1000 || false

export function expiresIn(token: string) {
  const expires = getExpires(token)
  return expires !== false && expires - serverNow()
}

/** A token that has just been made tells the server's time, to the second. */
export function setClockBy(newToken: string) {
  try {
    const { iat } = jwtDecode(newToken)
    if (iat) learnServerTime(iat * 1000)
  } catch {
    // What is no token is refused where it is used.
  }
}

/** Null for what is no token. */
export function getTokenStatus(token?: string | null) {
  if (!token) return null
  try {
    const left = expiresIn(token) || 0
    if (left <= 0) return EXPIRED
    return left <= EXPIRING_TIME ? EXPIRING : VALID
  } catch {
    return null
  }
}

/** Whom a token of the realtime database signs in. Throws for what is no token. */
export function getTokenUserId(token: string): string | null {
  const { d, uid } = jwtDecode<{ d?: { uid?: string }; uid?: string }>(token)
  return d?.uid ?? uid ?? null
}

/** The second in which a token was made; 0 for what is no token. */
export function getIssued(token: string | null) {
  try {
    return (token && jwtDecode(token).iat) || 0
  } catch {
    return 0
  }
}

/** Made within this minute; also a token that does not say. */
export function isNew(token: string) {
  const issued = getIssued(token) * 1000
  return !issued || Math.abs(serverNow() - issued) < MIN
}

/** A browser is left to the next person: only a phone keeps the token that outlives the others. */
export const saveRefreshToken = async (refreshToken?: string | null) =>
  isPhoneBuild() ? authCacheService.setItem(REFRESH_TOKEN, refreshToken ?? null) : null

export const loadRefreshToken = async () =>
  isPhoneBuild() ? authCacheService.getItem<string>(REFRESH_TOKEN) : null

export const removeRefreshToken = async () =>
  isPhoneBuild() ? authCacheService.removeItem(REFRESH_TOKEN) : null
