import { catchError, EMPTY, from, ignoreElements, mergeMap } from 'rxjs'
import {
  EDITING_GOES_ON,
  getFailureMessage,
  isFinal,
  judgeFailure,
} from '~/core-utilities/failures'
import { ownChange$ } from '~/core-utilities/own-changes'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { type AnswerDraft, getResponseId } from '~/forms/answer-draft'
import { ofType } from '~/state/action'
import { type EpicStore, injectEpic } from '~/state/epics/epic'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { answersNotSaved, answersSaved, savingAnswers, sendAnswers } from './answer-drafts'

/** Puts what was entered into what others have answered by now, and sends it. */
type Send = (draft: AnswerDraft, store: EpicStore) => PromiseLike<unknown>

const ways = new Map<string, Send>()

/** How answers get to the server, by the collection of what the form is filled in for. */
export const sendAnswersOf = (collection: string, send: Send) => void ways.set(collection, send)

/** The message key. */
export const explainFailure = (error: unknown) =>
  judgeFailure(error) === 'passing' ? getWaitingText('answers') : getFailureMessage(error)

export const refusalOf = (error: unknown) => (isFinal(error) ? getFailureMessage(error) : undefined)

/** Saves what waits on the device; an editor that is open has a way of its own. */
export async function saveDraft(
  draft: AnswerDraft,
  store: EpicStore,
  send = ways.get(draft.record.collection),
) {
  if (!draft.record.formResponse || !send) return
  store.dispatch(savingAnswers(draft))
  try {
    await send(draft, store)
  } catch (error) {
    const response = getResponseId(draft)
    store.dispatch(answersNotSaved({ response, refusal: refusalOf(error) }))
    throw error
  }
  store.dispatch(answersSaved(draft))
  ownChange$.next()
}

export const onSendAnswers = injectEpic(['$toast', '$translate'], (action$, store, dependencies) =>
  action$.pipe(
    ofType(sendAnswers),
    mergeMap(({ payload }) =>
      from(saveDraft(payload, store)).pipe(
        catchError((error) => {
          if (error === EDITING_GOES_ON) return EMPTY
          const { $toast, $translate } = dependencies
          const reason = $translate.text(explainFailure(error))
          $toast.showMessageSync(reason, payload.record.name, TOAST_TYPES.error)
          return EMPTY
        }),
      ),
    ),
    ignoreElements(),
  ),
)
