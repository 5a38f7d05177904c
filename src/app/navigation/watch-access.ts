import { distinctUntilChanged, filter, map, type Observable, switchMap, tap } from 'rxjs'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'

interface GuardedPage {
  /** What the page shows: its id, or none while that is not known. */
  id$: Observable<string | null | undefined>
  /** The member's right to see it there, as long as the page is open. */
  watch(id: string): Observable<boolean>
  /** The name of the page. */
  title: MessageKey
  /** Leads to a page that the member may see. */
  leave(): void
}

/**
 * Gives the ids with which a page may be shown, as they change. With any other the member is told so,
 * and led away.
 */
export const watchAccess = (
  { $toast }: Pick<Services, '$toast'>,
  { id$, watch, title, leave }: GuardedPage,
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
      leave()
    }),
    filter(({ isAllowed }) => isAllowed),
    map(({ id }) => id),
  )
