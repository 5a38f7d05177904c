import type { AuthProfile } from '~/auth/auth-state'
import { buildLogger } from '~/auth/logger'
import {
  FIREBASE_TOKEN,
  getTokenUserId,
  loadRefreshToken,
  PROFILE,
  REFRESH_TOKEN,
  TOKEN,
} from '~/auth/tokens'
import { authCacheService, wipeDevice } from '~/core-utilities/storage'
import { POST_AUTH_STATE_KEY } from './post-auth-target'

const logger = buildLogger('epics')

export interface StoredSignIn {
  profile: AuthProfile | null
  token: string | null
  firebaseToken: string | null
  refreshToken: string | null
}

const NOTHING: StoredSignIn = {
  profile: null,
  token: null,
  firebaseToken: null,
  refreshToken: null,
}

/** What the device holds of the last sign-in; a device that cannot be read holds nothing. */
export async function loadSignIn(): Promise<StoredSignIn> {
  try {
    const [profile, token, firebaseToken, refreshToken] = await Promise.all([
      authCacheService.getItem<AuthProfile>(PROFILE),
      authCacheService.getItem<string>(TOKEN),
      authCacheService.getItem<string>(FIREBASE_TOKEN),
      loadRefreshToken(),
    ])
    return { profile, token, firebaseToken, refreshToken }
  } catch (error) {
    const { message } = error as Error
    logger.warn(`Failed to retrieve existing token. Storage access failed with error="${message}".`)
    return NOTHING
  }
}

/** Whose records this device keeps: those of the member who signed in last and did not log out. */
export async function findDeviceOwner() {
  try {
    const token = await authCacheService.getItem<string>(FIREBASE_TOKEN)
    return token ? getTokenUserId(token) : null
  } catch {
    // A token that cannot be read tells of nobody.
    return null
  }
}

/**
 * Makes the device the member's own, and tells whose it was. All that a former member has left there
 * is gone then; what this page still holds in memory goes with the page.
 */
export async function takeOverDevice(firebaseToken: string, userId: string | null) {
  const owner = await findDeviceOwner()
  const storing = authCacheService.setItem(FIREBASE_TOKEN, firebaseToken).catch(() => {})
  if (!owner) return 'nobody'
  if (owner === userId) return 'this member'
  await storing
  await wipeDevice([PROFILE, TOKEN, FIREBASE_TOKEN, REFRESH_TOKEN, POST_AUTH_STATE_KEY])
  return 'former member'
}
