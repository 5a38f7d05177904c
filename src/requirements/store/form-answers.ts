import { concatMap, defer, map, of, type RetryConfig, retry, switchMap, throwError } from 'rxjs'
import { getFailureMessage, judgeFailure } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { idPath } from '~/core-utilities/id-path'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { mergeAnswers, settleAnswers } from '~/forms/fields/merge-answers'
import { type MergedFields, mergeFields } from '~/forms/fields/merge-fields'
import { serializeModel } from '~/forms/response/answer-values'
import { logger } from '~/requirements/logger'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FormRequirement, FormResponseRecord } from '~/requirements/requirement-record'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import {
  buildUpdateRequest,
  type RecordRequestOptions,
  type RecordUpdate,
} from '~/state/requests/record-requests'
import type { AnswerDraft } from './answer-drafts'
import { updateAssetFormReqResponse, updateProjectFormReqResponse } from './selectors'

/** Answers go to the server as part of the requirement that asked for them. */
export interface FormAnswers {
  formResponse: Omit<FormResponseRecord, 'fields'>
  /** As it was before the member changed some of them. It is not sent. */
  known?: FormResponseRecord
}

export const toAnswersUpdate = (
  { id, formResponse: known }: FormRequirement,
  { id: response, formVersion, responses }: FormResponseRecord,
): RecordUpdate<FormAnswers> => ({
  data: { id },
  body: { formResponse: { id: response, formVersion, responses }, known: known ?? undefined },
})

const NO_RESPONSE: FormResponseRecord = { id: '', formVersion: '', fields: [], responses: [] }

function withQuestions({ formVersion, fields, responses }: FormResponseRecord) {
  const version = { id: formVersion, fields }
  return mergeFields(responses, version, version)
}

const listAnswers = (merged: MergedFields) => merged.map(({ response }) => response ?? null)

/** What the member left alone stays as it is by now, and the member decides about the rest. */
async function keepOthers(
  { formResponse, known }: FormAnswers,
  latest?: FormRequirement | null,
): Promise<FormAnswers> {
  const now = latest?.formResponse
  if (!known || now?.id !== formResponse.id) return { formResponse }
  const settled = await settleAnswers({
    base: withQuestions(known),
    mine: withQuestions({ ...known, ...formResponse }),
    theirs: withQuestions(now),
  })
  const { id, formVersion } = now
  return { formResponse: { id, formVersion, responses: listAnswers(settled) }, known: now }
}

/** What was entered into a form, beside what the member saw there. */
export function toEdit({ requirement, answers }: AnswerDraft) {
  const known = requirement.formResponse ?? NO_RESPONSE
  const mine = serializeModel(known.fields, new Map(Object.entries(answers)), known)
  return { base: withQuestions(known), mine: withQuestions(mine) }
}

/**
 * The requirement as it is by now, but for the answers of others that the member could not see: an answer
 * that was begun here stands in their place.
 */
export function asSeen(requirement: FormRequirement, draft?: AnswerDraft): FormRequirement {
  const now = requirement.formResponse
  const known = draft?.requirement.formResponse
  if (!now || !known || now === known || now.id !== known.id) return requirement
  const { seen } = mergeAnswers({ ...toEdit(draft), theirs: withQuestions(now) })
  return { ...requirement, formResponse: { ...now, responses: listAnswers(seen) } }
}

/** The message key: what only passes is no reason to fear for answers that the device holds. */
export function explainFailure(error: unknown) {
  if (judgeFailure(error) !== 'passing') return getFailureMessage(error)
  return currentOf(unstoredReason$)
    ? 'forms.answers.unstored.message'
    : 'forms.answers.waiting.message'
}

/** Others may have saved theirs between the question and the answer. */
const RETRY_IF_CHANGED: RetryConfig = {
  count: 10,
  delay: (error) => (getErrorStatus(error) === 412 ? of(null) : throwError(() => error)),
}

/**
 * The server takes all answers at once. Others may have given theirs while this device had no network,
 * so it asks for them first.
 */
function buildAnswersRequest(options: RecordRequestOptions) {
  const request = buildUpdateRequest<FormAnswers>({ ...options, explainFailure })
  const { requestFactory } = request.options
  const latest = new AjaxFactory<RecordUpdate<FormAnswers>>({
    ...API_ACCESS,
    method: 'GET',
    url: ({ data }) => `${API_BASE}/${options.path}/${idPath(data.id)}`,
  })
  request.options.requestFactory = {
    sendRequest(update, state) {
      let { body } = update
      return defer(() => latest.sendRequest(update, state)).pipe(
        map(
          ({ response }) =>
            (response as { item?: FormRequirement & { ETag?: string } } | null)?.item,
        ),
        concatMap(async (item) => {
          body = await keepOthers(body, item)
          return { ...update, body: { formResponse: body.formResponse }, ETag: item?.ETag }
        }),
        switchMap((merged) => requestFactory.sendRequest(merged, state)),
        retry(RETRY_IF_CHANGED),
      )
    },
  }
  return request
}

export const updateProjectFormReqResponseReduxRequest = buildAnswersRequest({
  ...updateProjectFormReqResponse,
  path: FORM_REQUIREMENT_COLLECTION,
  logger,
})

export const updateAssetFormReqResponseReduxRequest = buildAnswersRequest({
  ...updateAssetFormReqResponse,
  path: ASSET_FORM_REQUIREMENT_COLLECTION,
  logger,
})
