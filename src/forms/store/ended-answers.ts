import {
  distinctUntilChanged,
  fromEvent,
  fromEventPattern,
  ignoreElements,
  map,
  merge,
  pairwise,
  tap,
} from 'rxjs'
import { onPageHide } from '~/core-utilities/page-life'
import type { AnswerDraft } from '~/forms/answer-draft'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { stateSaved } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { answersSaved } from './answer-drafts'
import { getAnswerDrafts } from './selectors'

/**
 * What one tab has saved or given up waits in no other one: saved again from there, it would replace
 * what others have answered since. They hear of it once the device has it, and keep there what is their own.
 */
export const endInAllTabs: Epic = (action$, store) => {
  const tabs = new BroadcastChannel('ended-answers')
  const told$ = fromEvent<MessageEvent<AnswerDraft>>(tabs, 'message')
  const saved$ = action$.pipe(
    ofType(stateSaved),
    map(({ payload }) => payload as RootState),
  )
  // A page that goes writes its last changes just before this, and does not hear that the device has them.
  const last$ = fromEventPattern(onPageHide).pipe(map(() => store.getState()))
  const drafts$ = merge(saved$, last$).pipe(map(getAnswerDrafts), distinctUntilChanged())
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
