import type { RouteParams } from '~/platform/router-store'
import { makeActionCreator } from '~/state/action'

/** Why a page cannot show. */
export const RouterStateError = { NO_DATA: 'NO_DATA' } as const

export interface StateLoadErrorPayload {
  err: {
    code: keyof typeof RouterStateError
    messageId?: string
    /** The member may not see it: perhaps it is not the only thing. */
    isClosed?: boolean
    fallback?: string
    fallbackParams?: RouteParams
  }
}

/** Tells the user why the page cannot show, and leaves it for the fallback. */
export const stateLoadError = makeActionCreator<StateLoadErrorPayload>(
  '@@uiRouter/STATE_LOAD_ERROR',
)
