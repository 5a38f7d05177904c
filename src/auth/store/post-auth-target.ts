import { authCacheService } from '~/core-utilities/storage'
import type { RouteParams } from '~/platform/router-store'

export const POST_AUTH_STATE_KEY = 'POST_AUTH_STATE'

/** Whoever comes back later than this begins at the home page. */
const LIFETIME = 60 * 60_000

export interface PostAuthTarget {
  toState: string
  toParams?: RouteParams
  /** Whose page it was, where a session has run out: it leads nobody else there. */
  userId?: string | null
}

interface StoredTarget extends PostAuthTarget {
  since?: number
}

export const rememberTarget = (target: PostAuthTarget) =>
  authCacheService.setItem(POST_AUTH_STATE_KEY, { ...target, since: Date.now() })

/** Where a member wanted to go before signing in, once; null when there is no such place. */
export async function takeTarget(userId?: string | null): Promise<PostAuthTarget | null> {
  try {
    const target = await authCacheService.getItem<StoredTarget>(POST_AUTH_STATE_KEY)
    if (!target?.toState) return null
    authCacheService.removeItem(POST_AUTH_STATE_KEY).catch(() => {})
    const isOfAnother = Boolean(target.userId) && target.userId !== userId
    const age = Date.now() - (target.since ?? Date.now())
    return isOfAnother || age >= LIFETIME ? null : target
  } catch {
    return null
  }
}
