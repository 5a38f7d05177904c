/*
 * Reads a record's figures from a collection beside its own: for `players` and the id `p1` the
 * path is `players-metrics/p1/data`. A caller can take the reference to that place, or the result
 * that `$domain.cacheResult` keeps.
 */
import type { ServiceOf } from '~/domain/entities/entity-provider'
import { domainMixin } from '~/domain/entities/mixin'

/** Figures that the server works out for each record. */
export const MetricMixinProvider = domainMixin(
  {},
  ['$domain', 'FirebaseUtil'],
  (Base, { $domain, FirebaseUtil }) => {
    const metricsRef = (id: string) =>
      FirebaseUtil.firebaseRef(`${Base.COLLECTION}-metrics`, id, 'data')
    // A plain function, since the record comes in as `this`; an arrow function would lose it.
    const getMetrics = $domain.cacheResult(
      `${Base.$name}-$getMetrics`,
      function (this: { $id: string }) {
        return FirebaseUtil.read([`${Base.COLLECTION}-metrics`, this.$id, 'data'])
      },
    )
    return class extends Base {
      static readonly $getMetricsRef = metricsRef

      $getMetricsRef() {
        return metricsRef(this.$id)
      }

      /** As they were when this record's were first asked for. */
      $getMetrics() {
        return getMetrics.call(this)
      }
    }
  },
)

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    MetricMixin: ServiceOf<typeof MetricMixinProvider>
  }
}
