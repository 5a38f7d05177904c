import angular from 'angular'
import { map, switchMap } from 'rxjs'
import { idPath } from '~/core-utilities/id-path'
import { API_BASE, getApiToken } from '~/core-utilities/rest-access'
import type { AnswerEntry } from '~/forms/fields/answer'
import { logger } from '~/requirements/logger'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
  UPDATE_ASSET_FORM_RESPONSE_PREFIX,
  UPDATE_PROJECT_FORM_RESPONSE_PREFIX,
} from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import {
  buildUpdateRequest,
  type RecordRequestOptions,
  type RecordUpdate,
} from '~/state/requests/record-requests'
import { updateAssetFormReqResponse, updateProjectFormReqResponse } from './selectors'

type Responses = readonly (AnswerEntry | null)[]

/** Answers go to the server as part of the requirement that asked for them. */
export interface FormAnswers {
  formResponse: { id: string; formVersion: string; responses: Responses }
  /** As they were before the member changed some of them. It is not sent. */
  known?: Responses
}

/** What the member left alone stays as it is by now. */
function keepOthers({ formResponse, known = [] }: FormAnswers, latest?: FormRequirement | null) {
  const now = latest?.formResponse
  if (now?.id !== formResponse.id || now.formVersion !== formResponse.formVersion)
    return { formResponse }
  const responses = formResponse.responses.map((entry, at) =>
    angular.equals(entry, known[at]) ? (now.responses?.[at] ?? entry) : entry,
  )
  return { formResponse: { ...formResponse, responses } }
}

/**
 * The server takes all answers at once. Others may have given theirs while this device had no network,
 * so it asks for them first.
 */
function buildAnswersRequest(options: RecordRequestOptions) {
  const request = buildUpdateRequest<FormAnswers>(options)
  const { requestFactory } = request.options
  const latest = new AjaxFactory<RecordUpdate<FormAnswers>>({
    method: 'GET',
    url: ({ data }) => `${API_BASE}/${options.path}/${idPath(data.id)}`,
    crossDomain: true,
    getToken: getApiToken,
  })
  request.options.requestFactory = {
    sendRequest: (update, state) =>
      latest.sendRequest(update, state).pipe(
        map(({ response }) => (response as { item?: FormRequirement } | null)?.item),
        map((item) => ({ ...update, body: keepOthers(update.body, item) })),
        switchMap((merged) => requestFactory.sendRequest(merged, state)),
      ),
  }
  return request
}

export const updateProjectFormReqResponseReduxRequest = buildAnswersRequest({
  prefix: UPDATE_PROJECT_FORM_RESPONSE_PREFIX,
  getState: updateProjectFormReqResponse,
  path: FORM_REQUIREMENT_COLLECTION,
  logger,
})

export const updateAssetFormReqResponseReduxRequest = buildAnswersRequest({
  prefix: UPDATE_ASSET_FORM_RESPONSE_PREFIX,
  getState: updateAssetFormReqResponse,
  path: ASSET_FORM_REQUIREMENT_COLLECTION,
  logger,
})
