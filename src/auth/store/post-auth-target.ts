import { authCacheService, tabStorage } from '~/core-utilities/storage'
import type { RouteParams } from '~/platform/router-store'

export const POST_AUTH_STATE_KEY = 'POST_AUTH_STATE'

/** Whoever comes back later than this begins at the home page. */
const LIFETIME = 60 * 60_000

/** Where somebody wants to go once they have signed in. */
interface PostAuthTarget {
  toState: string
  toParams?: RouteParams
  /** Whose page it was; absent for a visitor, whoever that turns out to be. */
  userId?: string | null
}

interface GivenTarget extends PostAuthTarget {
  since: number
}

/** Until somebody signs in it belongs to the form of this tab. */
export const rememberTarget = (target: PostAuthTarget) =>
  tabStorage?.setItem(POST_AUTH_STATE_KEY, JSON.stringify(target))

/** Whoever has signed in takes it over, unless it was the page of another member. */
export async function giveTargetTo(userId: string) {
  const text = tabStorage?.getItem(POST_AUTH_STATE_KEY)
  if (!text) return
  tabStorage?.removeItem(POST_AUTH_STATE_KEY)
  const target: PostAuthTarget = JSON.parse(text)
  const given: GivenTarget = { ...target, userId, since: Date.now() }
  if (!target.userId || target.userId === userId)
    await authCacheService.setItem(POST_AUTH_STATE_KEY, given)
}

export async function forgetTarget() {
  tabStorage?.removeItem(POST_AUTH_STATE_KEY)
  await authCacheService.removeItem(POST_AUTH_STATE_KEY)
}

/** Where a member wanted to go before signing in, once; null when there is no such place. */
export async function takeTarget(userId: string | null): Promise<PostAuthTarget | null> {
  try {
    const target = await authCacheService.getItem<GivenTarget>(POST_AUTH_STATE_KEY)
    if (!target?.toState) return null
    forgetTarget().catch(() => {})
    const isTheirs = target.userId === userId
    return isTheirs && Date.now() - target.since < LIFETIME ? target : null
  } catch {
    return null
  }
}
