import { Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { GONE } from '~/core-utilities/failures'
import { DELETED } from '~/domain/merge-edit'
import type { AnsweredRecord } from '~/forms/answer-draft'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import type { ReduxAction } from '~/state/action'
import { type AnswerDrafts, answerDrafts, answersNotSaved, keepAnswers } from './answer-drafts'
import { showLostAnswers, tellLostAnswers } from './lost-answers'

vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts: vi.fn() }))

const record = {
  id: 'pull',
  formResponse: {
    id: 'answers',
    formVersion: 'v1',
    fields: [{ id: 'load', title: 'Load', type: 'text_short', options: {} }],
    responses: [{ id: 'load', type: 'text_short', result: { value: null } }],
  },
} as unknown as AnsweredRecord

it('shows what was entered into a deleted form until its member has agreed that it goes', async () => {
  // The first time the dialog ends without a choice, so the draft has to stay; from the second
  // time on the member agrees to the deletion.
  vi.mocked(settleConflicts).mockResolvedValueOnce(undefined).mockResolvedValue(['theirs'])
  const action$ = new Subject<ReduxAction>()
  let drafts: AnswerDrafts | undefined
  const store = { getState: () => ({ forms: { [ANSWER_DRAFTS_NAME]: drafts } }) }
  // Reduces before the epic hears of the action, because the epic looks for the draft in the
  // state. The timer lets the dialog's promise and the drop that follows finish; then it returns
  // how often the dialog was shown and which drafts are left.
  const dispatch = async (action: ReduxAction) => {
    drafts = answerDrafts(drafts, action)
    action$.next(action)
    await new Promise((resolve) => setTimeout(resolve))
    return [vi.mocked(settleConflicts).mock.calls.length, Object.keys(drafts)]
  }
  tellLostAnswers(action$, store as never, {} as never).subscribe(dispatch)
  const refuse = (refusal?: string) => answersNotSaved({ response: 'answers', refusal })

  await dispatch(keepAnswers({ record, answers: { load: '60 kN' } }))
  // A failure without a refusal may pass, so nothing is shown, and asking to see lost answers
  // finds none either.
  expect(await dispatch(refuse())).toEqual([0, ['answers']])
  expect(await dispatch(showLostAnswers())).toEqual([0, ['answers']])
  expect(await dispatch(refuse(GONE.code))).toEqual([1, ['answers']])
  expect(await dispatch(showLostAnswers())).toEqual([2, []])
  const lost = { label: { text: 'Load' }, mine: '60 kN', theirs: DELETED, isLost: true }
  expect(vi.mocked(settleConflicts).mock.calls).toEqual([[[lost]], [[lost]]])
})
