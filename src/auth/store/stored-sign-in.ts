import type { AuthProfile } from '~/auth/auth-state'
import { buildLogger } from '~/auth/logger'
import {
  FIREBASE_TOKEN,
  getIssued,
  getTokenUserId,
  loadRefreshToken,
  PROFILE,
  REFRESH_TOKEN,
  TOKEN,
} from '~/auth/tokens'
import { authCacheService, wipeDevice } from '~/core-utilities/storage'
import type { Services } from '~/platform/services'
import { hasStoredState } from '~/state/persistence'
import { POST_AUTH_STATE_KEY } from './post-auth-target'

const logger = buildLogger('epics')

const KEPT_KEYS = [PROFILE, TOKEN, FIREBASE_TOKEN, REFRESH_TOKEN, POST_AUTH_STATE_KEY]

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

/**
 * Local storage may reach the disk a minute late: on a device that went down before, it still holds the
 * member who was signed in earlier, and the other copies tell of the last one.
 */
async function restoreLastSignIn() {
  const { local, indexed } = authCacheService.getCopies<string>(FIREBASE_TOKEN)
  if (getIssued(await indexed) <= getIssued(local)) return
  for (const key of KEPT_KEYS) {
    const copy = await authCacheService.getCopies(key).indexed
    await (copy === null ? authCacheService.removeItem(key) : authCacheService.setItem(key, copy))
  }
}

const restored = restoreLastSignIn().catch(() => {})

/** What the device holds of the last sign-in; a device that cannot be read holds nothing. */
export async function loadSignIn(): Promise<StoredSignIn> {
  await restored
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
  await restored
  try {
    const token = await authCacheService.getItem<string>(FIREBASE_TOKEN)
    return token ? getTokenUserId(token) : null
  } catch {
    // A token that cannot be read tells of nobody.
    return null
  }
}

/**
 * Makes the device the member's own, and tells whether this page can go on. It can't where it still
 * holds another member's records, or lacks what this one has left on the device. Of a former member
 * only the work stays that they have not sent yet.
 */
export async function takeOverDevice(
  firebaseToken: string,
  userId: string | null,
  { unsentWork }: Pick<Services, 'unsentWork'>,
) {
  const owner = await findDeviceOwner()
  const storing = authCacheService.setItem(FIREBASE_TOKEN, firebaseToken).catch(() => {})
  if (owner && owner === userId) return 'was theirs'
  const hasLeftWork = userId !== null && (await hasStoredState(userId).catch(() => false))
  if (!owner && !hasLeftWork) return 'was free'
  await storing
  if (owner) {
    // What cannot be read now may still be good.
    const isWorkLeft = await unsentWork.keep(owner).catch(() => true)
    const leaving = isWorkLeft ? undefined : owner
    await wipeDevice({ keys: KEPT_KEYS, leaving })
  }
  return 'needs a new page'
}
