import { catchError, filter, identity, map, mergeMap, of, take, takeUntil, tap, timer } from 'rxjs'
import { EDITING_GOES_ON, getFailureMessage } from '~/core-utilities/failures'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { Services } from '~/platform/services'
import { type ActionSource, ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { askToDiscard } from '~/state/modals/unsaved-entries'
import type { ReduxRequestActions } from './request-actions'
import { onlyAwaited } from './sender'

/** In ms: who goes this soon after a failure has not read it. */
const READING_TIME = 1000

/** The name by which the user knows the record that a command is about. */
function nameOf(payload: unknown) {
  const { data, body } = Object(payload)
  const names = [data, body, payload].flatMap((record) => [
    Object(record).name,
    Object(record).title,
  ])
  return names.find((name): name is string => Boolean(name) && typeof name === 'string')
}

/** Tells why a save has failed, beside the form that is still open; what can be explained, also later. */
export const buildFailureEpic = <Payload, Request>(
  { requestError }: Pick<ReduxRequestActions<Payload, Request>, 'requestError'>,
  logger: Logger,
  /** Gives the message key. */
  explain?: (error: unknown) => string,
) =>
  injectEpic(['$toast'], (action$, _store, dependencies) =>
    action$.pipe(
      ofType(requestError),
      filter(({ payload: { err } }) => err !== EDITING_GOES_ON),
      explain ? identity : onlyAwaited(),
      tap(({ payload: { err } }) =>
        dependencies.$toast.showI18nMessage({
          messageId: (explain ?? getFailureMessage)(err),
          type: TOAST_TYPES.error,
        }),
      ),
      filter(noActionsEmitted),
      catchError(epicErrorHandler(logger, 'onFailure')),
    ),
  )

interface LeftSave {
  name?: string | null
  /** Settled as soon as something else holds what was entered. */
  retry(): PromiseLike<unknown>
  /** The message does not hold it any more. */
  onEnd(): void
}

/**
 * Tells of a save that failed after its dialog or page had gone. Only this message holds what was entered, so
 * it stays until its member takes that up again or agrees to lose it.
 */
export function tellLeftFailure(
  services: Pick<Services, '$toast' | '$translate'>,
  { name, retry, onEnd }: LeftSave,
) {
  const { $toast, $translate } = services
  const show = () => {
    let isRetried = false
    const handler = () => {
      isRetried = true
      retry().then(onEnd, show)
    }
    $toast.showMessageSync($translate.text('save.failed.message'), name, TOAST_TYPES.error, {
      action: { label: $translate.text('default.retry.label'), handler },
      toastOptions: {
        autoClose: false,
        async onClose(reason) {
          if (isRetried) return
          // Without a reason its member has not closed it: all messages were cleared away.
          const mayGo = await (reason !== undefined && askToDiscard())
          if (mayGo) onEnd()
          else show()
        },
      },
    })
  }
  show()
}

/** For a save that goes on without its page: rejects once its member has given up what they entered. */
export const askToRetry = (
  services: Pick<Services, '$toast' | '$translate'>,
  name: LeftSave['name'],
) =>
  new Promise<void>((resolve, reject) => {
    const retry = async () => resolve()
    tellLeftFailure(services, { name, retry, onEnd: () => reject(EDITING_GOES_ON) })
  })

/** Tells of a save that failed after its dialog had gone, and offers to make it good. */
export const buildLeftFailureEpic = <Payload, Request>(
  {
    sendRequest,
    requestError,
  }: Pick<ReduxRequestActions<Payload, Request>, 'sendRequest' | 'requestError'>,
  leavingActions: readonly ActionSource[],
  logger: Logger,
  follow: (payload: Payload) => () => void,
) =>
  injectEpic(['$toast', '$translate'], (action$, store, dependencies) =>
    action$.pipe(
      ofType(requestError),
      filter(({ payload: { err } }) => err !== EDITING_GOES_ON),
      mergeMap((failure) =>
        failure.meta?.isLeft
          ? of(failure)
          : action$.pipe(
              ofType(...leavingActions),
              take(1),
              takeUntil(timer(READING_TIME)),
              map(() => failure),
            ),
      ),
      tap(({ meta }) => {
        if (!meta) return
        const { payload, meta: { retry } = {} } = meta.sent
        const sendAgain = async () => void store.dispatch(sendRequest(payload, { isLeft: true }))
        tellLeftFailure(dependencies, {
          name: nameOf(payload),
          retry: retry ?? sendAgain,
          onEnd: follow(payload),
        })
      }),
      filter(noActionsEmitted),
      catchError(epicErrorHandler(logger, 'onLeftFailure')),
    ),
  )
