import type angular from 'angular'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { DomainCache } from '~/domain/entities/domain-cache'
import type { DomainLink } from '~/domain/entities/links'
import type { DomainRegistry } from '~/domain/entities/registry'
import type { FirebaseConnectionService } from '~/domain/realtime/connection'
import { isRecordKey } from '~/domain/realtime/keys'
import type { ReportException } from '~/platform/services'

/** How long a screen waits before it asks again for a record that was missing or refused. */
const PAUSE = 30_000

interface Attempt {
  /** Infinite while the read runs. */
  retryAt: number
  wasOnline: boolean
}

/** Finds the records that links name, whatever their class. */
export class LinkedRecords {
  private readonly attempts = new Map<string, Attempt>()
  private readonly reported = new Set<string>()

  constructor(
    private readonly $domain: DomainRegistry,
    private readonly cache: DomainCache,
    private readonly connection: Pick<FirebaseConnectionService, 'online'>,
    private readonly report: ReportException,
    private readonly $q: angular.IQService,
  ) {}

  /** The record if it is in memory; else null, and it is read so that a later look finds it. */
  peek(link: DomainLink | null): DomainInstance | null {
    const Class = this.classOf(link)
    if (!link || !Class) return null
    const found = this.cache.get(link.collection, link.id)
    if (!found && this.mayRead(link)) this.read(link)
    return found
  }

  /** Null without a link, for a missing record and for a collection that has no class. */
  load(link: DomainLink | null): angular.IPromise<DomainInstance | null> {
    return this.classOf(link)?.$get((link as DomainLink).id) ?? this.$q.resolve(null)
  }

  private read(link: DomainLink) {
    const key = `${link.collection}/${link.id}`
    this.attempts.set(key, { retryAt: Number.POSITIVE_INFINITY, wasOnline: true })
    const pause = () => {
      this.attempts.set(key, {
        retryAt: performance.now() + PAUSE,
        wasOnline: this.connection.online,
      })
    }
    this.load(link).then((found) => (found ? this.attempts.delete(key) : pause()), pause)
  }

  private mayRead({ collection, id }: DomainLink) {
    const attempt = this.attempts.get(`${collection}/${id}`)
    if (!attempt) return true
    return performance.now() >= attempt.retryAt || (!attempt.wasOnline && this.connection.online)
  }

  private classOf(link: DomainLink | null) {
    if (!link || !isRecordKey(link.id)) return null
    const { collection } = link
    const Class = this.$domain.getDomainClass(collection)
    if (!Class && !this.reported.has(collection)) {
      this.reported.add(collection)
      this.report(new Error(`A record links to "${collection}", which has no domain class`))
    }
    return Class
  }
}
