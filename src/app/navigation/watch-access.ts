import { distinctUntilChanged, filter, map, type Observable, switchMap, tap } from 'rxjs'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { BY_ITSELF, stateGoBack } from './router-actions'

interface GuardedPage {
  /** What the page shows: its id, or none while that is not known. */
  id$: Observable<string | null | undefined>
  /** The member's right to see it there, as long as the page is open. */
  watch(id: string): Observable<boolean>
  /** The name of the page. */
  title: MessageKey
  /** A page that the member may see. */
  wayOut: string
}

/**
 * Gives the ids with which a page may be shown, as they change. With any other the member is told so,
 * and led away.
 */
export const watchAccess = (
  { $toast, $ngRedux }: Pick<Services, '$toast' | '$ngRedux'>,
  { id$, watch, title, wayOut }: GuardedPage,
) =>
  id$.pipe(
    filter((id): id is string => Boolean(id)),
    distinctUntilChanged(),
    switchMap((id) => watch(id).pipe(map((isAllowed) => ({ id, isAllowed })))),
    tap(({ isAllowed }) => {
      if (isAllowed) return
      $toast.showI18nMessage({
        messageId: 'view.permission.denied.message',
        i18nMessageParams: { viewName: title },
        type: 'warning',
      })
      $ngRedux.dispatch(stateGoBack({ state: wayOut, options: BY_ITSELF }))
    }),
    filter(({ isAllowed }) => isAllowed),
    map(({ id }) => id),
  )
