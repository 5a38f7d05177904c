/*
 * A form with one unsaved answer is lost in two ways, through a failed load of its page and
 * through a refused save, and onDeletedForm must show the answer each time. A server error must
 * show nothing. Every case sends its action twice, because the first showing ends without consent
 * and only the second may end the draft.
 */
import { Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { GONE } from '~/core-utilities/failures'
import { DELETED } from '~/domain/merge-edit'
import { ANSWER_DRAFTS_NAME } from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import type { ReduxAction } from '~/state/action'
import { answersNotSaved, keepAnswers } from './answer-drafts'
import { onDeletedForm } from './deleted-forms'
import { projectFormRequirementReduxItem } from './items'

vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts: vi.fn() }))

const requirement = {
  id: 'pull',
  formResponse: {
    id: 'answers',
    formVersion: 'v1',
    fields: [{ id: 'load', title: 'Load', type: 'text_short', options: {} }],
    responses: [{ id: 'load', type: 'text_short', result: { value: null } }],
  },
} as unknown as FormRequirement
const draft = { requirement, answers: { load: '60 kN' } }
const { loadItemError } = projectFormRequirementReduxItem.actions
/**
 * Names the requirement, "pull", whereas a refused save names the form response, "answers"; the
 * epic has to find the same draft by either id.
 */
const failWith = (status: number) =>
  loadItemError({ err: { status }, mode: 'error' as never }, { id: 'pull' })

it.each([
  ['its page finds it deleted', failWith(404), true],
  [
    'the server takes no answers to it',
    answersNotSaved({ response: 'answers', refusal: GONE.code }),
    true,
  ],
  ['the server is out of order', failWith(500), false],
])('shows what was entered into a form once more when %s', async (_when, action, isShown) => {
  // The first showing resolves to undefined and must leave the draft alone; later ones resolve to
  // a choice, which ends it.
  vi.mocked(settleConflicts)
    .mockReset()
    .mockResolvedValueOnce(undefined)
    .mockResolvedValue(['theirs'])
  const [action$, ended] = [new Subject<ReduxAction>(), vi.fn()]
  // The state is fixed, so the draft is still found when the action comes a second time.
  const store = { getState: () => ({ requirements: { [ANSWER_DRAFTS_NAME]: { answers: draft } } }) }
  onDeletedForm(action$, store as never, {} as never).subscribe(ended)
  const lost = { label: { text: 'Load' }, mine: '60 kN', theirs: DELETED, isLost: true }
  for (const times of [1, 2]) {
    action$.next(action)
    // Lets the pending promises finish. While a showing is still open, the epic would ignore the
    // second action for the same form.
    await new Promise((resolve) => setTimeout(resolve))
    expect(vi.mocked(settleConflicts).mock.calls).toEqual(
      isShown ? Array(times).fill([[lost]]) : [],
    )
  }
  // It stays on the device until its member has agreed.
  expect(ended.mock.calls).toEqual(isShown ? [[keepAnswers({ ...draft, answers: {} })]] : [])
})
