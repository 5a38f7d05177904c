import { idPath } from '~/core-utilities/id-path'
import type { Logger } from '~/core-utilities/logging/logger'
import { API_BASE, getApiToken } from '~/core-utilities/rest-access'
import type { RootState } from '~/state/root-state'
import { AjaxFactory, type AjaxFactoryOptions } from './ajax-factory'
import { ReduxRequest, type ReduxRequestState } from './redux-request'
import { getSuccessOnlyResponseStatus } from './response-status'

export interface RecordRequestOptions {
  prefix: string
  getState: (rootState: RootState) => ReduxRequestState
  /** The collection's path under the API base. */
  path: string
  logger: Logger
}

interface Identified {
  id: string
}

export interface RecordUpdate<Fields> {
  /** The record being edited. */
  data: Identified
  /** Its changed fields. */
  body: Fields
}

export interface RecordDelete extends Identified {
  /** Named in the message when the delete fails. */
  label?: string
}

const buildRecordRequest = <Payload>(
  { prefix, getState, logger }: RecordRequestOptions,
  call: Pick<AjaxFactoryOptions<Payload>, 'method' | 'url' | 'useBody' | 'serializeBody'>,
) =>
  new ReduxRequest<Payload>({
    prefix,
    getState,
    logger,
    requestFactory: new AjaxFactory<Payload>({ crossDomain: true, getToken: getApiToken, ...call }),
    buildRequest: (_state, payload) => payload,
    getResponseStatus: getSuccessOnlyResponseStatus,
    autoReset: 3500,
  })

const addressOf = (path: string, { id }: Identified) => `${API_BASE}/${path}/${idPath(id)}`

/** Creates a record from the whole payload. */
export const buildCreateRequest = <Fields = object>(options: RecordRequestOptions) =>
  buildRecordRequest<Fields>(options, {
    method: 'POST',
    url: `${API_BASE}/${options.path}`,
    useBody: true,
  })

export const buildUpdateRequest = <Fields = object>(options: RecordRequestOptions) =>
  buildRecordRequest<RecordUpdate<Fields>>(options, {
    method: 'PATCH',
    url: ({ data }) => addressOf(options.path, data),
    useBody: true,
    serializeBody: ({ body }) => JSON.stringify(body),
  })

export const buildDeleteRequest = (options: RecordRequestOptions) =>
  buildRecordRequest<RecordDelete>(options, {
    method: 'DELETE',
    url: (record) => addressOf(options.path, record),
  })
