import { authCacheService, tabStorage } from '~/core-utilities/storage'
import type { RouteParams } from '~/platform/router-store'

export const POST_AUTH_STATE_KEY = 'POST_AUTH_STATE'

/** Whoever comes back later than this begins at the home page. */
const LIFETIME = 60 * 60_000

/** Where somebody wants to go once they have signed in. */
export interface PostAuthTarget {
  toState: string
  toParams?: RouteParams
  /** Absent for a visitor: it is theirs for as long as the sign-in form is open. */
  userId?: string | null
}

interface StoredTarget extends PostAuthTarget {
  since: number
}

export async function rememberTarget(target: PostAuthTarget) {
  const stored: StoredTarget = { ...target, since: Date.now() }
  if (target.userId) await authCacheService.setItem(POST_AUTH_STATE_KEY, stored)
  else tabStorage?.setItem(POST_AUTH_STATE_KEY, JSON.stringify(stored))
}

/** The visitor has signed in, and is a member from now on. */
export async function giveTargetTo(userId: string) {
  const text = tabStorage?.getItem(POST_AUTH_STATE_KEY)
  if (!text) return
  tabStorage?.removeItem(POST_AUTH_STATE_KEY)
  await rememberTarget({ ...(JSON.parse(text) as PostAuthTarget), userId })
}

export async function forgetTarget() {
  tabStorage?.removeItem(POST_AUTH_STATE_KEY)
  await authCacheService.removeItem(POST_AUTH_STATE_KEY)
}

/** Where a member wanted to go before signing in, once; null when there is no such place. */
export async function takeTarget(userId: string | null): Promise<PostAuthTarget | null> {
  try {
    const target = await authCacheService.getItem<StoredTarget>(POST_AUTH_STATE_KEY)
    if (!target?.toState) return null
    forgetTarget().catch(() => {})
    const isTheirs = target.userId === userId
    return isTheirs && Date.now() - target.since < LIFETIME ? target : null
  } catch {
    return null
  }
}
