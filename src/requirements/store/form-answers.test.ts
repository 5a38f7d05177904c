import { combineReducers } from 'redux'
import { expect, it } from 'vitest'
import type { FormRequirement } from '~/requirements/requirement-record'
import { RequestStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { requirements } from '.'
import { updateProjectFormReqResponseReduxRequest } from './form-answers'
import { projectFormRequirementReduxItem } from './items'
import { getProjectFormRequirement } from './selectors'

const answer = (value: string) => ({ id: 'f1', type: 'text_short', result: { value } }) as never

it.each([
  ['r1', 'new'],
  ['another', 'old'],
])('shows the saved answers of the requirement on the screen: %s', (savedId, shown) => {
  const store = buildTestStore(
    combineReducers({ requirements }) as never,
    updateProjectFormReqResponseReduxRequest.epics.epics,
  )
  const formResponse = { id: 'a1', formVersion: 'v1', fields: [], responses: [answer('old')] }
  const existingItem = { id: 'r1', formResponse } as unknown as FormRequirement
  store.dispatch(projectFormRequirementReduxItem.actions.initItem({ id: 'r1', existingItem }))

  const { actions } = updateProjectFormReqResponseReduxRequest
  const payload = {
    data: { id: savedId },
    body: { formResponse: { id: 'a1', formVersion: 'v1', responses: [answer('new')] } },
  }
  const success = { status: RequestStatus.SUCCESS, request: payload, ajaxResponse: {} as never }
  store.dispatch(actions.requestSuccess(success, { sent: actions.sendRequest(payload) }))
  expect(getProjectFormRequirement(store.getState() as never).item?.formResponse).toEqual({
    ...formResponse,
    responses: [answer(shown)],
  })
})
