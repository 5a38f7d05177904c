import { getOrganization, getUser } from '~/app/model/selectors'
import { isRecord } from '~/core-utilities/is-record'
import { serverNow } from '~/core-utilities/server-time'
import { isImageFile } from '~/files/file-kinds'
import { injectable } from '~/platform/services'
import { doExpBackoff } from './exp-backoff'
import type { UploadReport } from './requests'
import type { Transfer } from './transfer'
import { takeTurn } from './transfer-turns'
import { type TransferRequest, upload } from './upload'

/** In ms: a signed address works for a limited time. */
const LONGEST_WAIT = 10 * 60_000

interface UploadRequest extends UploadReport {
  file?: File | null
  /** The address of the file on the phone, which sends it from there. */
  fileUri?: string | null
  /** With the organization that `user` worked for; without it, both are those of now. */
  org?: string | null
}

export interface UploadResult {
  fileId: string
}

/** Settled once the gateway knows that the file is stored. */
export interface UploadAttempt extends Promise<UploadResult> {
  /** Settled as soon as the bytes are there. */
  uploadComplete: Promise<UploadResult>
  /** Never settled when the transfer does not begin. */
  uploadProgress: Promise<Transfer['observable']>
}

const checkRequest = (request: unknown) => {
  if (!isRecord<{ path?: unknown }>(request))
    throw new Error('AwsS3GatewayService request data must be an object.  Received: ')
  if (typeof request.path !== 'string') throw new Error('addFile.config: A path is required.')
}

export interface AwsS3GatewayService {
  /** The transfer alone. */
  upload(request: TransferRequest): Transfer
  /** Has the gateway sign the way, sends the file and reports how that ended. */
  addFile(request: UploadRequest): UploadAttempt
  doExpBackoff: typeof doExpBackoff
  isImageFile: typeof isImageFile
}

export const buildAwsS3GatewayService = injectable(
  ['$ngRedux', 'awsS3RequestService'],
  ($ngRedux, requests): AwsS3GatewayService => {
    const findOwner = ({ user, org }: Pick<UploadRequest, 'user' | 'org'>) => {
      if (org !== undefined) return { user, org }
      const state = $ngRedux.getState()
      return { user: getUser(state)?.$id ?? user, org: getOrganization(state)?.$id ?? null }
    }

    const transfer = async (
      { file, fileUri = null, org, ...request }: UploadRequest,
      onStart: (progress: Transfer['observable']) => void,
    ) => {
      if (!file) throw new Error('addFile.config: A file is required.')
      const owner = findOwner({ user: request.user, org })
      const ask = () =>
        requests.requestUploadUrl({
          ...request,
          ...owner,
          method: 'put',
          headers: file.type ? { 'Content-Type': file.type } : {},
        })
      const askedAt = serverNow()
      let authorization = await ask()
      const endTurn = await takeTurn(authorization.url, file.size)
      try {
        if (serverNow() - askedAt > LONGEST_WAIT) authorization = await ask()
        const report = { ...request, name: authorization.name }
        const { promise, observable } = service.upload({ file, fileUri, ...authorization })
        onStart(observable)
        await promise.catch((error) => {
          // The gateway learns it, or finds out by itself.
          requests.reportUploadError(report).catch(() => {})
          throw error
        })
        return { fileId: authorization.firebaseId, report }
      } finally {
        endTurn()
      }
    }

    const service: AwsS3GatewayService = {
      upload,
      addFile(request) {
        checkRequest(request)
        let tellProgress!: (progress: Transfer['observable']) => void
        const uploadProgress = new Promise<Transfer['observable']>((resolve) => {
          tellProgress = resolve
        })
        const transferred = transfer(request, tellProgress)
        const uploadComplete = transferred.then(({ fileId }) => ({ fileId }))
        // Whoever waits for the whole attempt hears of the failure there.
        uploadComplete.catch(() => {})
        const verified = transferred.then(async ({ fileId, report }) => ({
          fileId,
          ...(await requests.reportUploadSuccess(report)),
        }))
        return Object.assign(verified, { uploadProgress, uploadComplete })
      },
      doExpBackoff,
      isImageFile,
    }
    return service
  },
)

declare module '~/platform/services' {
  interface Services {
    AwsS3GatewayService: AwsS3GatewayService
  }
}
