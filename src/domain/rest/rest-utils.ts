import angular from 'angular'
import { untilCancelled } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON, isRefusal, OFFLINE } from '~/core-utilities/failures'
import { getId } from '~/core-utilities/links'
import { ownChange$ } from '~/core-utilities/own-changes'
import { apiUrl } from '~/core-utilities/rest-access'
import { settleEdits } from '~/domain/entities/records/settle-edits'
import { isOnScreen } from '~/domain/entities/revert-on-leave'
import type { ApiQueueRequest, FirebaseQueueService } from '~/domain/queue'
import { type TaskOptions, UNTIL_ANSWERED } from '~/domain/queue/queue-service'
import { sendCommand } from '~/domain/queue/send-command'
import type { FirebaseConnectionService } from '~/domain/realtime'
import type { Services } from '~/platform/services'
import type { FetchUtils } from './fetch-utils'
import {
  type AnyRecord,
  type CreateOptions,
  check,
  checkAfterSuccess,
  checkClass,
  type GetBody,
  type RestClass,
  type RestInstance,
  type WriterOptions,
} from './writer-options'

/** How long the maker of a new record waits for its instance, in ms. */
const LONGEST_LOADING = 5000

type CreateReply = { status?: unknown; statusCode?: unknown; id?: string } & Record<string, unknown>

/** The form of a writer that is installed on instances. */
const asMethod = <Instance, Args extends unknown[], Result>(
  write: (instance: Instance, ...args: Args) => Result,
) =>
  function (this: Instance, ...args: Args) {
    return write(this, ...args)
  }

/** The server's commands about file requirements want to know the kind. */
const requirementType = (collection: string) =>
  collection.includes('requirements') ? { requirementType: 'file' } : {}

/** What the user has typed since the record was sent stays. */
function dropSentEdits(instance: RestInstance, sent: Record<string, unknown>) {
  const edits = instance.$serialize()
  for (const field of Object.keys(sent))
    if (angular.equals(edits[field], sent[field])) instance.$revert?.(field)
}

/** Builds the operations by which entity classes write their records through the REST API. */
export class RestUtils {
  constructor(
    private readonly connection: Pick<FirebaseConnectionService, 'online'>,
    private readonly fetchUtils: FetchUtils,
    private readonly queue: FirebaseQueueService,
    private readonly store: Services['$ngRedux'],
    private readonly $q: angular.IQService,
  ) {}

  /**
   * The writer resolves with the new instance, with null when the server has made none, and with no
   * value when the record stands but cannot be read yet.
   */
  create<Instance, Data = unknown>(
    domainClass: RestClass<Instance>,
    options: CreateOptions<Instance, Data>,
  ) {
    checkClass('create', domainClass)
    check(typeof options?.getBody === 'function', 'create missing required getBody')
    checkAfterSuccess('create', options)
    return this.writer(options, async (instance: Instance, data: Data) => {
      const { COLLECTION, createFallbackMethod, fallbackIdProperty = '' } = domainClass
      const body = options.getBody(instance, data, this.store)
      const reply = await this.send<CreateReply | null>('POST', apiUrl(COLLECTION), body, {
        ...options,
        method: createFallbackMethod,
        command: () => ({ ...JSON.parse(body), ...requirementType(COLLECTION) }),
      })
      // Some refusals come as an answer that names one.
      if (isRefusal(reply)) throw reply
      const id = reply?.status === 200 ? reply.id : reply?.[fallbackIdProperty]
      return reply?.status === 200 || reply?.statusCode === 200
        ? this.loadCreated(domainClass, id as string)
        : null
    })
  }

  createProto<Instance, Data = unknown>(
    domainClass: RestClass<Instance>,
    options: CreateOptions<Instance, Data>,
  ) {
    return asMethod(this.create(domainClass, options))
  }

  /** For a record whose id is chosen here. */
  createPut<Instance, Data extends { id: string }>(
    domainClass: RestClass<Instance>,
    getBody: GetBody<Instance, Data>,
  ) {
    return this.writer({}, async (instance: Instance, data: Data) => {
      const url = apiUrl(domainClass.COLLECTION, data.id)
      const reply = await this.send<CreateReply | null>(
        'PUT',
        url,
        getBody(instance, data, this.store),
      )
      if (reply?.status === 200 || reply?.statusCode === 200)
        return this.loadCreated(domainClass, data.id)
    })
  }

  createPutProto<Instance, Data extends { id: string }>(
    domainClass: RestClass<Instance>,
    getBody: GetBody<Instance, Data>,
  ) {
    return asMethod(this.createPut(domainClass, getBody))
  }

  updateStatic(collection: string, options: WriterOptions<unknown> = {}) {
    check(typeof collection === 'string', 'update missing required collection')
    checkAfterSuccess('update', options)
    return this.writer(options, (id: string, data: object) =>
      this.send('PATCH', apiUrl(collection, id), angular.toJson(data)),
    )
  }

  /** The writer sends the changed fields of a valid instance; without any it resolves with null. */
  update<Instance extends RestInstance>(
    domainClass: RestClass<Instance>,
    options: WriterOptions<unknown> = {},
  ) {
    checkClass('update', domainClass)
    checkAfterSuccess('update', options)
    const write = this.writer(options, async (instance: Instance) => {
      const { COLLECTION, updateFallbackMethod } = domainClass
      const id = getId(instance)
      if (isOnScreen(instance)) await settleEdits(instance)
      if (!instance.$isDirty()) return null
      const changes = instance.$serialize()
      const body = angular.toJson(changes)
      const reply = await this.send('PATCH', apiUrl(COLLECTION, id), body, {
        ...options,
        method: updateFallbackMethod,
        command: () => ({ ...JSON.parse(body), id, ...requirementType(COLLECTION) }),
      })
      dropSentEdits(instance, changes)
      return reply
    })
    return (instance: Instance): angular.IPromise<unknown> => {
      if (!instance.$isDirty()) return this.$q.resolve(null)
      return instance.$validate() ? write(instance) : this.$q.reject(instance.$errors)
    }
  }

  updateProto<Instance extends RestInstance>(
    domainClass: RestClass<Instance>,
    options?: WriterOptions<unknown>,
  ) {
    return asMethod(this.update(domainClass, options))
  }

  /** The writer takes plain records too. */
  updateStatus<Instance extends AnyRecord>(
    domainClass: RestClass<unknown>,
    options: WriterOptions<unknown> = {},
  ) {
    checkClass('updateStatus', domainClass)
    checkAfterSuccess('updateStatus', options)
    return this.writer(options, async (instance: Instance, status: string, comment?: string) => {
      const { COLLECTION, updateStatusFallbackMethod, fallbackIdProperty = 'id' } = domainClass
      const id = getId(instance)
      const change = typeof comment === 'string' ? { status, comment } : { status }
      const url = apiUrl(COLLECTION, 'status', id)
      const reply = await this.send('PATCH', url, JSON.stringify(change), {
        ...options,
        // It shows from the device, and then from the answer.
        isShown: true,
        isLasting: true,
        method: updateStatusFallbackMethod,
        command: () => ({ ...change, [fallbackIdProperty]: id }),
      })
      instance.$revert?.()
      return reply
    })
  }

  updateStatusProto<Instance extends RestInstance>(
    domainClass: RestClass<Instance>,
    options?: WriterOptions<unknown>,
  ) {
    return asMethod(this.updateStatus(domainClass, options))
  }

  /** When the call fails, the record is deleted the way of all entities, by the queue. */
  deleteProto<Instance extends RestInstance>(domainClass: RestClass<Instance>) {
    checkClass('deleteProto', domainClass)
    return asMethod(
      this.writer({}, async (instance: Instance) => {
        const url = apiUrl(domainClass.COLLECTION, getId(instance))
        try {
          return await this.send('DELETE', url)
        } catch (error) {
          if (error === EDITING_GOES_ON) throw error
          const log = this.fetchUtils.logFallbackUsage({ url })
          return log(await instance.$delete())
        }
      }),
    )
  }

  /** The record stands, whether or not the database can be reached: then there is no instance yet. */
  private loadCreated<Instance>(domainClass: RestClass<Instance>, id: string) {
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, LONGEST_LOADING))
    return Promise.race([domainClass.$get(id, true), late])
  }

  /** A writer starts at once, and what follows its promise runs within a digest. */
  private writer<Args extends unknown[], Result>(
    { afterSuccess }: WriterOptions<Result>,
    write: (...args: Args) => PromiseLike<Result>,
  ) {
    const run = async (...args: Args) => {
      const result = await write(...args)
      afterSuccess?.(result)
      return result
    }
    return (...args: Args): angular.IPromise<Result> =>
      this.$q.resolve(run(...args)) as angular.IPromise<Result>
  }

  /** Sends a request, or its command by the queue when that fails and there is one. */
  send<Reply = unknown>(
    method: string,
    url: string,
    body?: string,
    settings: {
      canUseFallback?: boolean
      method?: string
      command?: () => Omit<ApiQueueRequest, 'method'>
      /** The lists on screen need not look for the change at once. */
      isShown?: boolean
      /** No dialog has begun it, so none that is cancelled meanwhile takes it back. */
      isLasting?: boolean
    } = { canUseFallback: false },
  ): Promise<Reply> {
    const { isLasting } = settings
    const sendOnce = async (cancelled?: AbortSignal) => {
      try {
        const reply = await this.fetchUtils.requestWithAuth<Reply>(url, {
          method,
          body,
          signal: cancelled,
        })
        if (!settings.isShown) ownChange$.next()
        return reply
      } catch (error) {
        cancelled?.throwIfAborted()
        const { canUseFallback = true, method: command, command: getPayload } = settings
        if (canUseFallback !== true || typeof command !== 'string') throw error
        if (!this.connection.online) throw OFFLINE
        const log = this.fetchUtils.logFallbackUsage({ url })
        const request = { ...getPayload?.(), method: command }
        const options: [TaskOptions?] = isLasting ? [UNTIL_ANSWERED] : []
        return log(await sendCommand<Reply>(this.queue, request, undefined, ...options))
      }
    }
    return isLasting ? sendOnce() : untilCancelled(sendOnce)
  }
}
