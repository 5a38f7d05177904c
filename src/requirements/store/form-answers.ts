import {
  concatMap,
  defer,
  lastValueFrom,
  map,
  of,
  type RetryConfig,
  retry,
  Subject,
  switchMap,
  tap,
  throwError,
} from 'rxjs'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { idPath } from '~/core-utilities/id-path'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { type AnswerDraft, fillIn, listAnswers, toEdit, withQuestions } from '~/forms/answer-draft'
import { settleAnswers } from '~/forms/fields/merge-answers'
import type { MergedFields } from '~/forms/fields/merge-fields'
import type { FormResponseRecord } from '~/forms/form-record'
import { explainFailure, sendAnswersOf } from '~/forms/store/send-answers'
import { logger } from '~/requirements/logger'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import {
  buildUpdateRequest,
  type RecordRequestOptions,
  type RecordUpdate,
} from '~/state/requests/record-requests'
import { updateAssetFormReqResponse, updateProjectFormReqResponse } from './selectors'

/** Answers go to the server as part of the requirement that asked for them. */
export interface FormAnswers {
  formResponse: Omit<FormResponseRecord, 'fields'>
  /** As it was before the member changed some of them. It is not sent. */
  known?: FormResponseRecord
  /** What went out earlier, without a reply. */
  sent?: readonly MergedFields[]
}

/** What the server has just taken, by the requirement that asks for it. */
export const takenAnswers$ = new Subject<{ id: string; formResponse: FormResponseRecord }>()

export const toAnswersUpdate = (
  draft: AnswerDraft,
  { id, formVersion, responses }: FormResponseRecord,
): RecordUpdate<FormAnswers> => ({
  data: { id: draft.record.id },
  body: {
    formResponse: { id, formVersion, responses },
    known: draft.record.formResponse ?? undefined,
    sent: toEdit(draft).sent,
  },
})

/** What the member left alone stays as it is by now, and the member decides about the rest. */
async function keepOthers(
  { formResponse, known, sent }: FormAnswers,
  latest?: FormRequirement | null,
): Promise<FormAnswers> {
  const now = latest?.formResponse
  if (!known || now?.id !== formResponse.id) return { formResponse }
  const settled = await settleAnswers({
    base: withQuestions(known),
    mine: withQuestions({ ...known, ...formResponse }),
    theirs: withQuestions(now),
    sent,
  })
  const { id, formVersion } = now
  return { formResponse: { id, formVersion, responses: listAnswers(settled) }, known: now, sent }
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
        tap(() => {
          const { known, formResponse } = body
          if (known)
            takenAnswers$.next({ ...update.data, formResponse: { ...known, ...formResponse } })
        }),
        retry(RETRY_IF_CHANGED),
      )
    },
  }
  sendAnswersOf(options.path, (draft, store) => {
    const update = toAnswersUpdate(draft, fillIn(draft))
    return lastValueFrom(request.options.requestFactory.sendRequest(update, store.getState()))
  })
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
