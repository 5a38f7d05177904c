/*
 * Sends a request by writing it to one collection and waits for the record with the same key in
 * another. Responses without a final status are passed on as notifications, and the first with one
 * settles the promise. A time-out, a refused write or a lost listener ends the exchange through
 * one common path, which also takes the request away.
 */
import type angular from 'angular'
import type { FirebaseConnectionService, FirebaseUtil } from '~/domain/realtime'
import { checkOnline } from './queue-service'

interface MqResponse {
  statusCode?: number | string
  progress?: unknown
}

/**
 * Gives null for a status that is missing, unreadable or 0, which all mean that the response is
 * not final. The text "200" becomes 200.
 */
const readStatus = ({ statusCode }: MqResponse) =>
  Number.parseInt(String(statusCode ?? ''), 10) || null

/** Exchanges a request record for a response record that a responder writes under the same key. */
export class FirebaseMqService {
  constructor(
    private readonly defaultTimeout: number,
    private readonly database: FirebaseUtil,
    private readonly connection: Pick<FirebaseConnectionService, 'online'>,
    private readonly $q: angular.IQService,
    private readonly $timeout: angular.ITimeoutService,
  ) {}

  /** Notifies of each interim response. A time-out of 0 ms means none. */
  submitRequest<Response extends MqResponse>(
    request: object,
    requestCollection: string,
    responseCollection: string,
    { timeout = this.defaultTimeout }: { timeout?: number } = {},
  ): angular.IPromise<Response> {
    const result = this.$q.defer<Response>()
    try {
      checkOnline(this.connection)
    } catch (error) {
      // Rejects in a later turn, as for other failures, and before anything is written.
      this.$timeout(() => result.reject(error))
      return result.promise
    }

    // This only makes a new key. The request itself is written at the end, when the listener and
    // the timer are in place.
    const requestRef = this.database.firebaseRef(requestCollection).push()
    const responseRef = this.database.firebaseRef(responseCollection, requestRef.key() as string)
    const stop = () => {
      unsubscribe()
      this.$timeout.cancel(timer)
    }
    const fail = (error: unknown) => {
      console.warn('an error occurred with the request')
      stop()
      // An error of the removal is dropped, since the caller is to get the one that ended the
      // exchange.
      requestRef.remove().catch(() => {})
      result.reject(error)
    }
    const onTimeout = () =>
      fail({ type: 'timeout', message: `timed out after ${timeout / 1000} seconds` })
    const timer = timeout ? this.$timeout(onTimeout, timeout) : undefined
    const unsubscribe = responseRef.on(
      'value',
      (snapshot) => {
        const response = snapshot.val() as Response | null
        if (!response) return
        const status = readStatus(response)
        if (status) {
          stop()
          // A status from 400 on rejects with the whole response. The promise settles only after
          // the attempt to remove the record, whether that succeeds or not.
          const settle = () => (status < 400 ? result.resolve(response) : result.reject(response))
          responseRef.remove().then(settle, settle)
        } else if ('progress' in response) result.notify(response)
      },
      fail,
    )
    this.database.set([requestCollection, requestRef.key() as string], request).catch(fail)
    return result.promise
  }
}
