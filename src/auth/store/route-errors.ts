import {
  catchError,
  debounceTime,
  filter,
  from,
  ignoreElements,
  merge,
  mergeMap,
  Subject,
  switchMap,
  tap,
} from 'rxjs'
import { stateGoPostAuth } from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { authStates, getLoginView, IN_ITS_PLACE } from '~/auth/route-states'
import { getIsAuthenticated, getUserId } from '~/auth/selectors'
import { LANDING_VIEW } from '~/core-utilities/constants'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES, type ToastId } from '~/core-utilities/toast'
import { MissingScreens } from '~/platform/pages/screens'
import {
  BY_ITSELF,
  type RouteParams,
  type RouteState,
  stateChangeError,
  stateChangeSuccess,
  stateGo,
} from '~/platform/router-store'
import { cameByLink } from '~/platform/way-here'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { RouterStateError, stateLoadError } from '~/state/items/state-load-error'
import type { RootState } from '~/state/root-state'
import { findDeviceOwner } from './stored-sign-in'

const logger = buildLogger('epics')

/** In ms: by then whoever has lost more than one record, such as the organization, was told so and led on. */
const SEARCH_TIME = 2000

interface FailedChange {
  err: unknown
  toState?: RouteState
  toParams?: RouteParams
}

/** Why a page cannot show, as its route says it. */
interface PageError {
  code?: unknown
  messageId?: unknown
  isClosed?: unknown
  /** Another try may find what it is about. */
  canRetry?: unknown
  fallback?: unknown
  fallbackParams?: RouteParams
}

const textOr = (value: unknown, otherwise: string) =>
  typeof value === 'string' ? value : otherwise

/**
 * Signing in leads on to the page: whoever signs in now, when they have asked for it, but only the
 * member who was on it before, when the browser has gone back to it.
 */
async function rememberPage(name: string, params: RouteParams | undefined, state: RootState) {
  if (cameByLink()) return [stateGoPostAuth(name, params)]
  const formerMember = getUserId(state) ?? (await findDeviceOwner())
  return formerMember ? [stateGoPostAuth(name, params, formerMember)] : []
}

/** Where a member goes who cannot have the page that they asked for. */
async function findWayOut(
  { toState, toParams }: FailedChange,
  state: RootState,
): Promise<ReduxAction[]> {
  const isAuthenticated = getIsAuthenticated(state)
  const login = stateGo(getLoginView(), undefined, IN_ITS_PLACE)
  if (!toState?.name) return [isAuthenticated ? stateGo(LANDING_VIEW) : login]
  if (toState.name === authStates.invitationRespond && toParams?.accessCode)
    return [stateGo(authStates.invitationLogin, { accessCode: toParams.accessCode }, IN_ITS_PLACE)]
  return isAuthenticated ? [login] : [...(await rememberPage(toState.name, toParams, state)), login]
}

/** Tells of every page that could not be shown, and leads to another one. */
export const onStateChangeError = injectEpic(['$toast', '$translate'], (action$, store, needs) => {
  /** Where a page that has gone leads: a requirement's task may have gone with it. */
  let wayOut: string | null = null
  let lastWayOut: string | null = null
  /** The messages that lead back, by where to. */
  const waysBack = new Map<string, ToastId>()
  const tell = async (messageId: string, retry?: ReduxAction) => {
    const way = JSON.stringify(retry)
    const toast = await needs.$toast.showI18nMessage({
      messageId,
      type: TOAST_TYPES.error,
      action: retry && {
        label: needs.$translate.text('default.retry.label'),
        handler: () => store.dispatch(retry),
      },
      // A line may be dead for long, and only this leads back: once, however often the link is followed.
      toastOptions: retry && { autoClose: false, replaces: waysBack.get(way) },
    })
    if (retry) waysBack.set(way, toast)
  }
  const closed$ = new Subject<string>()
  const toldLater$ = closed$.pipe(
    debounceTime(SEARCH_TIME),
    filter(() => store.getState().router.currentState.name === lastWayOut),
    tap((messageId) => tell(messageId)),
    ignoreElements(),
  )
  const wayOut$ = action$.pipe(
    tap(({ type }) => {
      if (type === stateChangeSuccess.TYPE) wayOut = null
    }),
    ofType(stateChangeError, stateLoadError),
    // Then the member stays where they are.
    filter(({ payload }) => !(payload.err instanceof MissingScreens)),
    switchMap(({ payload }) => {
      const { err, toState, toParams }: FailedChange = payload
      const { code, messageId, isClosed, canRetry, fallback, fallbackParams } = (err ??
        {}) as PageError
      const isGone = code === RouterStateError.NO_DATA
      // Records are deleted, and without a sign-in no page can show: neither is a fault.
      const level = getIsAuthenticated(store.getState()) && !isGone ? 'error' : 'info'
      logger[level]({ err }, 'onStateChangeError')
      if (!isGone)
        return from(findWayOut(payload, store.getState())).pipe(mergeMap((actions) => actions))
      const isToldOf = wayOut !== null && toState?.name === wayOut
      const message = textOr(messageId, 'state.no.data.message')
      if (isClosed) closed$.next(message)
      else if (!isToldOf)
        tell(message, canRetry && toState?.name ? stateGo(toState.name, toParams) : undefined)
      wayOut = textOr(fallback, LANDING_VIEW)
      lastWayOut = wayOut
      return [stateGo(wayOut, fallbackParams, BY_ITSELF)]
    }),
  )
  return merge(toldLater$, wayOut$).pipe(catchError(epicErrorHandler(logger, 'onStateChangeError')))
})
