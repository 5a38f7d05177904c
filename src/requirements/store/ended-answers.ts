import { distinctUntilChanged, fromEvent, ignoreElements, map, merge, pairwise, tap } from 'rxjs'
import type { Epic } from '~/state/epics/epic'
import { type AnswerDraft, answersSaved } from './answer-drafts'
import { getAnswerDrafts } from './selectors'

/**
 * What one tab has saved or given up waits in no other one: saved again from there, it would replace
 * what others have answered since.
 */
export const endInAllTabs: Epic = (action$, store) => {
  const tabs = new BroadcastChannel('ended-answers')
  const told$ = fromEvent<MessageEvent<AnswerDraft>>(tabs, 'message')
  const drafts$ = action$.pipe(
    map(() => getAnswerDrafts(store.getState())),
    distinctUntilChanged(),
  )
  return merge(
    told$.pipe(map(({ data }) => answersSaved(data))),
    drafts$.pipe(
      pairwise(),
      tap(([before, now]) => {
        for (const [response, draft] of Object.entries(before))
          if (!now[response]) tabs.postMessage(draft)
      }),
      ignoreElements(),
    ),
  )
}
