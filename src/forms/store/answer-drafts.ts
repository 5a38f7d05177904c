import { dequal } from 'dequal'
import { type AnswerDraft, getResponseId, hasAnswers } from '~/forms/answer-draft'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { loadStoredState } from '~/state/persistence'
import { takeUpWork } from '~/state/unsent/unsent-in-state'
import { getAnswerDrafts } from './selectors'

/** By the id of the form response. */
export type AnswerDrafts = Readonly<Record<string, AnswerDraft>>

type Entered = Pick<AnswerDraft, 'record' | 'answers'>

const draftAction = <Payload = Entered>(name: string) =>
  makeActionCreator<Payload>(getAnswerDrafts.prefix, name)

/** Outlives the page and the app. Without any, those wait on that Save was pressed for. */
export const keepAnswers = draftAction('KEEP_ANSWERS')

/** Gives up what was entered since Save was pressed last. */
export const cancelAnswers = draftAction('CANCEL_ANSWERS')

/** Gives up all of it. */
export const dropAnswers = draftAction('DROP_ANSWERS')

/** Saves them from wherever the member is now. */
export const sendAnswers = draftAction('SEND_ANSWERS')

/** Save was pressed: from now on only their member gives them up. */
export const savingAnswers = draftAction('SAVING_ANSWERS')

export const answersSaved = draftAction('ANSWERS_SAVED')

/** They stay on the device. Without a refusal another try may do better. */
export const answersNotSaved = draftAction<{ response: string; refusal?: string }>(
  'ANSWERS_NOT_SAVED',
)

function without(drafts: AnswerDrafts, response: string) {
  const { [response]: ended, ...others } = drafts
  return ended ? others : drafts
}

const change = (drafts: AnswerDrafts, response: string, changes: Partial<AnswerDraft>) => {
  const draft = drafts[response]
  return draft ? { ...drafts, [response]: { ...draft, ...changes } } : drafts
}

const reduce = reduceCases<AnswerDrafts>([
  on(keepAnswers, (drafts, { record, answers }) => {
    const response = getResponseId({ record, answers })
    const { promised, ...draft } = drafts[response] ?? {}
    // An answer of the server may have been lost on its way here.
    const waiting = promised && !hasAnswers(record, promised.answers) ? promised : undefined
    const entered = Object.keys(answers).length > 0 ? { record, answers } : waiting
    if (!entered) return without(drafts, response)
    return { ...drafts, [response]: { ...draft, ...entered, promised: waiting } }
  }),
  on(cancelAnswers, (drafts, cancelled) => {
    const response = getResponseId(cancelled)
    const promised = drafts[response]?.promised
    return promised ? change(drafts, response, promised) : without(drafts, response)
  }),
  on(dropAnswers, (drafts, dropped) => without(drafts, getResponseId(dropped))),
  // What was entered while they were on their way stays.
  on(answersSaved, (drafts, saved) => {
    const response = getResponseId(saved)
    const { answers, promised, outlived = 0 } = drafts[response] ?? {}
    if (dequal(answers, saved.answers)) return without(drafts, response)
    return change(drafts, response, {
      promised: dequal(promised?.answers, saved.answers) ? undefined : promised,
      isSending: false,
      outlived: outlived + 1,
    })
  }),
  on(savingAnswers, (drafts, { record, answers }) => {
    const response = getResponseId({ record, answers })
    const sent = drafts[response]?.sent ?? []
    return change(drafts, response, {
      promised: { record, answers },
      sent: [...sent.filter((earlier) => !dequal(earlier, answers)), answers],
      isSending: true,
      refusal: undefined,
    })
  }),
  on(answersNotSaved, (drafts, { response, refusal }) =>
    change(drafts, response, { isSending: false, refusal }),
  ),
  on(loadStoredState, (drafts, stored) =>
    takeUpWork(drafts, stored, ['forms', ANSWER_DRAFTS_NAME], { isSending: false }),
  ),
])

export const answerDrafts = (drafts: AnswerDrafts = {}, action: ReduxAction) =>
  reduce(drafts, action)
