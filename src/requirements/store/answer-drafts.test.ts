import { expect, it } from 'vitest'
import type { ReduxAction } from '~/state/action'
import { RequestStatus } from '~/state/enums'
import { loadStoredState } from '~/state/persistence'
import { type AnswerDrafts, answerDrafts, keepAnswers } from './answer-drafts'
import { updateProjectFormReqResponseReduxRequest } from './form-answers'

const { sendRequest, requestSuccess } = updateProjectFormReqResponseReduxRequest.actions

const run = (...actions: ReduxAction[]) =>
  actions.reduce<AnswerDrafts | undefined>(answerDrafts, undefined)

const enter = (response: string, answers: object) =>
  keepAnswers({ response, answers: { ...answers } })

const request = {
  data: { id: 'requirement' },
  body: { formResponse: { id: 'pull', formVersion: 'v1', responses: [] } },
}
const saved = requestSuccess(
  { status: RequestStatus.SUCCESS, request, ajaxResponse: { status: 200 } as never },
  { sent: sendRequest(request) },
)

it('keeps what was entered until it is saved or cancelled', () => {
  const entered = [enter('pull', { bolt: 'N3-07' }), enter('diary', { weather: 'Rain' })]
  expect(run(...entered, sendRequest(request))).toEqual({
    pull: { bolt: 'N3-07' },
    diary: { weather: 'Rain' },
  })
  expect(run(...entered, saved)).toEqual({ diary: { weather: 'Rain' } })
  expect(run(...entered, enter('diary', {}))).toEqual({ pull: { bolt: 'N3-07' } })
})

it('goes on after a restart, with what was entered since', () => {
  const stored = { pull: { bolt: 'old' }, diary: { weather: 'Rain' } }
  const load = loadStoredState({ requirements: { answerDrafts: stored } })
  expect(run(enter('pull', { bolt: 'new' }), load)).toEqual({ ...stored, pull: { bolt: 'new' } })
})
