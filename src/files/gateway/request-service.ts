import type angular from 'angular'
import { catchError, find, firstValueFrom, type Observable, of, repeat, throwError } from 'rxjs'
import { FILE_GATEWAY_API_URL } from '~/core-utilities/constants'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { idPath } from '~/core-utilities/id-path'
import { API_ACCESS } from '~/core-utilities/rest-access'
import { serverNow } from '~/core-utilities/server-time'
import { buildLogger } from '~/files/logger'
import type { HttpResponse } from '~/platform/http-client'
import { injectable, type Services } from '~/platform/services'
import { AjaxFactory, type AjaxFactoryOptions } from '~/state/requests/ajax-factory'
import { getIsOnline } from '~/state/server/server-status'
import { sendWithRetries } from '~/state/syncing/back-off'
import type {
  FileAddress,
  PickAuthorization,
  PickerStoreRequest,
  StoreAuthorization,
  StoredFile,
  UploadAuthorization,
  UploadAuthorizationRequest,
  UploadReport,
} from './requests'
import { startInTurn } from './start-in-turn'

const logger = buildLogger('gateway')

const GATEWAY = `${FILE_GATEWAY_API_URL}/file-gateway`

/** Answers that another try would not change. */
const REFUSALS = [400, 401, 403, 404]
/** The gateway may not know of an upload yet when its end is reported. */
const REPORT_REFUSALS = [400, 401, 403]

const NOT_READY = 201
const MOST_NOT_READY = 6

/** How long a signed address must still work to be handed out, in ms. */
export const EXPIRATION_BUFFER = 15_000
/** A connection that has died gives no sign of it. */
const LONGEST_REQUEST = 60_000

interface Endpoint<Request, Result> {
  factory: AjaxFactory<Request>
  refusals?: readonly number[]
  /** A refusal gives null. */
  isOptional?: boolean
  /** The gateway may need a moment to prepare the answer. */
  isPrepared?: boolean
  readonly result?: Result
}

interface PreviewRequest {
  fileId: string
  type: string
  previewId: string
}

const calls = <Request>(options: AjaxFactoryOptions<Request>) =>
  new AjaxFactory<Request>({
    ...API_ACCESS,
    requestTimeout: LONGEST_REQUEST,
    ...options,
  })

const post = <Request, Result>(
  path: string,
  refusals: readonly number[] = REFUSALS,
): Endpoint<Request, Result> => ({
  factory: calls<Request>({ method: 'POST', url: `${GATEWAY}/${path}`, useBody: true }),
  refusals,
})

const file: Endpoint<string, FileAddress | null> = {
  factory: calls({ method: 'GET', url: (id) => `${GATEWAY}/${idPath('files', id)}` }),
  isOptional: true,
}

const preview: Endpoint<PreviewRequest, FileAddress | null> = {
  factory: calls({
    method: 'GET',
    url: ({ fileId, type, previewId }) => {
      const query = new URLSearchParams({
        type: type === 'crop' ? 'tb' : 'pv',
        preview: previewId,
      })
      return `${GATEWAY}/${idPath('files', fileId)}/preview?${query}`
    },
  }),
  isOptional: true,
  isPrepared: true,
}

const storeSuccess: Endpoint<{ fileId: string }, object | null> = {
  factory: calls({
    method: 'POST',
    url: ({ fileId }) => `${GATEWAY}/${idPath('file-picker', 'store-success', fileId)}`,
  }),
  isPrepared: true,
}

const requestUpload = post<UploadAuthorizationRequest, UploadAuthorization>('request-upload')
const uploadSuccess = post<UploadReport | StoredFile, object>('upload-success', REPORT_REFUSALS)
const uploadError = post<UploadReport, object>('upload-error', REPORT_REFUSALS)
const pick = post<{ organizationId: string }, PickAuthorization>('file-picker/pick')
const store = post<PickerStoreRequest, StoreAuthorization>('file-picker/store')

type Answer = HttpResponse | null

/** Asks again, at once and a few times, for what the gateway is still preparing. */
const untilReady = (answer$: Observable<Answer>) =>
  answer$.pipe(
    repeat(MOST_NOT_READY),
    find((answer) => answer?.status !== NOT_READY),
  )

/** What is gone, or not for this member, counts as nothing. */
const orNothing = (answer$: Observable<Answer>) =>
  answer$.pipe(
    catchError((err) =>
      REFUSALS.includes(getErrorStatus(err) ?? 0) ? of(null) : throwError(() => err),
    ),
  )

/**
 * The client of the file gateway, which signs the addresses under which stored files are read and
 * written.
 */
export class AwsS3RequestService {
  static readonly SERVICE_NAME = 'awsS3RequestService'

  private readonly addresses: angular.ICacheObject

  constructor(
    private readonly $ngRedux: Services['$ngRedux'],
    $cacheFactory: angular.ICacheFactoryService,
  ) {
    this.addresses = $cacheFactory('FileDomain-URL_CACHE')
  }

  /** The signed address of the whole file; null when there is none for this member. */
  async getFileUrl(fileId: string) {
    const known = this.addresses.get<FileAddress>(fileId)
    if (known && known.expires - serverNow() > EXPIRATION_BUFFER) return known.url
    const address = await this.send(file, fileId)
    if (!address?.url) return null
    this.addresses.put(fileId, address)
    return address.url
  }

  /** "crop" asks for a thumbnail, any other type for a preview. */
  async getFilePreviewUrl(fileId: string, type: string, previewId: string) {
    const address = await this.send(preview, { fileId, type, previewId })
    return address?.url || null
  }

  requestUploadUrl(request: UploadAuthorizationRequest) {
    return this.send(requestUpload, request)
  }

  reportUploadSuccess(report: UploadReport | StoredFile) {
    return this.send(uploadSuccess, report)
  }

  reportUploadError(report: UploadReport) {
    return this.send(uploadError, report)
  }

  requestFilestackPick(request: { organizationId: string }) {
    return this.send(pick, request)
  }

  requestFilestackStore(request: PickerStoreRequest) {
    return this.send(store, request)
  }

  /** Null when the gateway never got ready. */
  reportFilestackStoreSuccess(request: { fileId: string }) {
    return this.send(storeSuccess, request)
  }

  private async send<Request, Result>(
    { factory, refusals = REFUSALS, isOptional, isPrepared }: Endpoint<Request, Result>,
    request: Request,
  ) {
    const getState = () => this.$ngRedux.getState()
    const call$ = startInTurn(factory.sendRequest(request, getState()))
    const answer$ = sendWithRetries<Answer>(() => (isOptional ? orNothing(call$) : call$), {
      logger,
      name: 'A request to the file gateway failed',
      mayPass: (status = 0) => !refusals.includes(status) && getIsOnline(getState()),
    })
    const answer = await firstValueFrom(isPrepared ? untilReady(answer$) : answer$)
    return (answer?.response ?? null) as Result
  }
}

export const buildAwsS3RequestService = injectable(
  ['$ngRedux', '$cacheFactory'],
  ($ngRedux, $cacheFactory) => new AwsS3RequestService($ngRedux, $cacheFactory),
)

declare module '~/platform/services' {
  interface Services {
    awsS3RequestService: AwsS3RequestService
  }
}
