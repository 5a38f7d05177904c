import { authCacheService } from '~/core-utilities/storage'
import type { RouteParams } from '~/platform/router-store'

export const POST_AUTH_STATE_KEY = 'POST_AUTH_STATE'

/** Whoever comes back later than this begins at the home page. */
const LIFETIME = 60 * 60_000

export interface PostAuthTarget {
  toState: string
  toParams?: RouteParams
}

interface StoredTarget extends PostAuthTarget {
  since?: number
}

export const rememberTarget = ({ toState, toParams }: PostAuthTarget) =>
  authCacheService.setItem(POST_AUTH_STATE_KEY, { toState, toParams, since: Date.now() })

/** Where a member wanted to go before signing in, once; null when there is no such place. */
export async function takeTarget(): Promise<PostAuthTarget | null> {
  try {
    const target = await authCacheService.getItem<StoredTarget>(POST_AUTH_STATE_KEY)
    if (!target?.toState) return null
    authCacheService.removeItem(POST_AUTH_STATE_KEY).catch(() => {})
    return Date.now() - (target.since ?? Date.now()) < LIFETIME ? target : null
  } catch {
    return null
  }
}
