import { ignoreElements, tap } from 'rxjs'
import { idPath } from '~/core-utilities/id-path'
import { getId } from '~/core-utilities/links'
import type { Logger } from '~/core-utilities/logging/logger'
import { ownChange$ } from '~/core-utilities/own-changes'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { ofType } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { AjaxFactory, type AjaxFactoryOptions } from './ajax-factory'
import { buildFollowSave } from './follow-save'
import { ReduxRequest, type ReduxRequestOptions, type ReduxRequestState } from './redux-request'
import { getSuccessOnlyResponseStatus } from './response-status'
import { buildFailureEpic, buildLeftFailureEpic } from './save-failures'

export interface RecordRequestOptions {
  prefix: string
  getState: (rootState: RootState) => ReduxRequestState
  /** The collection's path under the API base. */
  path: string
  logger: Logger
  /**
   * The key of what the member reads when it fails, where what they have entered stays on the device. Then
   * they may leave without another word.
   */
  explainFailure?: (error: unknown) => string
}

interface Identified {
  id: string
}

export interface RecordUpdate<Fields> {
  /** The record being edited. */
  data: Identified
  /** Its changed fields. */
  body: Fields
  /** Of the record as it was seen: the server refuses to change it when it is another one by now. */
  ETag?: string
}

interface RecordDelete extends Identified {
  /** Named in the message when the delete fails. */
  label?: string
  /** The member takes it for open work: the server leaves it when it has been finished since. */
  isOpen?: boolean
}

type Call<Payload> = Pick<
  AjaxFactoryOptions<Payload>,
  'method' | 'url' | 'useBody' | 'serializeBody' | 'modifyHeaders'
>

const buildRecordRequest = <Payload>(
  { prefix, getState, logger }: RecordRequestOptions,
  getSubject: ReduxRequestOptions<Payload, Payload>['getSubject'],
  call: Call<Payload>,
) => {
  const request = new ReduxRequest<Payload>({
    prefix,
    getState,
    getSubject,
    logger,
    requestFactory: new AjaxFactory<Payload>({ ...API_ACCESS, ...call }),
    buildRequest: (_state, payload) => payload,
    getResponseStatus: getSuccessOnlyResponseStatus,
    autoReset: 3500,
  })
  request.epics.addEpic((action$) =>
    action$.pipe(
      ofType(request.actions.requestSuccess),
      tap(() => ownChange$.next()),
      ignoreElements(),
    ),
  )
  return request
}

/** A delete that fails is told of with those of the lists. */
const buildSaveRequest = <Payload>(...options: Parameters<typeof buildRecordRequest<Payload>>) => {
  const [{ path, explainFailure }] = options
  const request = buildRecordRequest(...options)
  const {
    actions,
    epics,
    options: { logger },
  } = request
  epics.addEpic(buildFailureEpic(actions, logger, explainFailure))
  if (!explainFailure) {
    const follow = buildFollowSave(path)
    request.options.follow = follow
    epics.addEpic(buildLeftFailureEpic(actions, [actions.leaveRequest], logger, follow))
  }
  return request
}

const addressOf = (path: string, { id }: Identified) => `${API_BASE}/${path}/${idPath(id)}`

/** Creates a record from the whole payload. */
export const buildCreateRequest = <Fields = object>(options: RecordRequestOptions) =>
  buildSaveRequest<Fields>(options, undefined, {
    method: 'POST',
    url: `${API_BASE}/${options.path}`,
    useBody: true,
  })

export const buildUpdateRequest = <Fields = object>(options: RecordRequestOptions) =>
  buildSaveRequest<RecordUpdate<Fields>>(options, ({ data }) => getId(data), {
    method: 'PATCH',
    url: ({ data }) => addressOf(options.path, data),
    useBody: true,
    serializeBody: ({ body }) => JSON.stringify(body),
    modifyHeaders: (headers, { ETag }) => (ETag ? { ...headers, 'If-Match': ETag } : headers),
  })

export const buildDeleteRequest = (options: RecordRequestOptions) => {
  const request = buildRecordRequest<RecordDelete>(options, getId, {
    method: 'DELETE',
    url: (record) => addressOf(options.path, record) + (record.isOpen ? '?isOpen=true' : ''),
  })
  return Object.assign(request, { deleteError: request.actions.requestError })
}
