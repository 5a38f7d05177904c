/*
 * Follows a zip job in the database until the server reports it complete or failed, and then
 * offers the file for download. Progress goes out through the handle's notifications, and the same
 * handle is settled at the end. A completed zip is first checked with HEAD requests, repeated with
 * growing waits, so the download is offered only once the file answers.
 */
import type angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { doExpBackoff } from '~/files/gateway/exp-backoff'
import { type Services, withServices } from '~/platform/services'

const JOBS = '_zip-list-progress/tasks'
const TRIES = 5
const FIRST_WAIT = 250

/** How far the server is with a zip. */
interface JobState {
  _state?: 'in_progress' | 'complete' | 'error'
  progress?: number
  getUrl?: string
  headUrl?: string
}

export interface ZipJob {
  zipKey: string
  fileName: string
}

/**
 * fetch doesn't reject on an HTTP error status, so this throws by itself. Without the throw, a 404
 * would pass for an answer and not be tried again.
 */
const head = async (url: string) => {
  const answer = await fetch(url, { method: 'HEAD' })
  if (!answer.ok)
    throw Object.assign(new Error(`status ${answer.status}`), { status: answer.status })
  return { status: answer.status }
}

/** Follows the making of zips on the server, and hands over each one that is done. */
export class AwsS3MultiFileService {
  static readonly SERVICE_NAME = 'AwsS3MultiFileService'

  constructor(
    private readonly services: Pick<Services, '$q' | '$download' | '$toast' | 'FirebaseUtil'>,
  ) {}

  /** Tells the percentage done by the handle, which ends with the job. */
  create({ zipKey, fileName }: ZipJob, handle = this.services.$q.defer<unknown>()) {
    if (!zipKey) throw new Error('A zip job needs its key.')
    const following = this.services.FirebaseUtil.firebaseRef(JOBS, zipKey)
      .observe('value')
      .subscribe({
        next: (snapshot) => {
          const state: unknown = snapshot.val()
          // A job that has no record yet gives null here, and the service simply goes on
          // listening.
          if (!isRecord<JobState>(state)) return
          // Without a headUrl the check goes to the download address itself.
          const { _state, progress, getUrl = '', headUrl = getUrl } = state
          if (_state === 'in_progress') handle.notify(progress)
          else if (_state === 'complete') {
            handle.notify(100)
            // Listening stops before the download starts, so a further snapshot of the finished
            // job can't offer the file a second time.
            following.unsubscribe()
            this.performDownload(fileName, { getUrl, headUrl }, handle)
          } else if (_state === 'error') {
            following.unsubscribe()
            handle.reject()
          }
        },
        error: (error) => {
          console.error('A zip could not be followed', error)
          handle.reject(error)
        },
      })
    return handle.promise
  }

  /** A zip that is done may not be readable yet. */
  private async performDownload(
    fileName: string,
    { getUrl, headUrl }: Required<Pick<JobState, 'getUrl' | 'headUrl'>>,
    handle: angular.IDeferred<unknown>,
  ) {
    try {
      // With five tries and a first wait of 250 milliseconds, the checks fall at about 0.25, 1.25,
      // 4.5, 14.5 and 44.75 seconds if they fail at once.
      const { status } = await doExpBackoff(() => head(headUrl), TRIES, FIRST_WAIT)
      if (status === 200) {
        // The handle is settled before the prompt. If the prompt fails, the rejection below has no
        // more effect on it.
        handle.resolve(null)
        await this.services.$download.promptDownload(getUrl, fileName)
        return
      }
      // This is reached by a successful status other than 200, such as 204, since head throws on
      // the failing ones.
      handle.reject()
      const { $toast } = this.services
      $toast.showI18nMessage({ messageId: 'files.not.found.message', type: TOAST_TYPES.info })
    } catch (error) {
      handle.reject(error)
    }
  }
}

export const buildAwsS3MultiFileService = withServices(
  ['$q', '$download', '$toast', 'FirebaseUtil'],
  (services) => new AwsS3MultiFileService(services),
)

declare module '~/platform/services' {
  interface Services {
    AwsS3MultiFileService: AwsS3MultiFileService
  }
}
