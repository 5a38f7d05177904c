import { jwtDecode } from 'jwt-decode'
import { getApiToken } from './rest-access'
import { serverNow } from './server-time'

export function hasValidToken() {
  const token = getApiToken()
  if (!token) return false
  try {
    const { exp } = jwtDecode(token)
    return exp === undefined || exp * 1000 > serverNow()
  } catch {
    // The server could not read it either.
    return false
  }
}

/** What the token says of its member. Without the signature it opens nothing. */
export function getTokenClaims() {
  const segments = getApiToken()?.split('.') ?? []
  return segments.length < 3 ? '' : segments[1]
}
