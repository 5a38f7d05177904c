import angular from 'angular'
import { getNewId } from '~/core-utilities/record-id'
import type { ServiceOf } from '~/domain/entities/entity-provider'
import { domainMixin } from '~/domain/entities/mixin'
import { getDomainClass } from '~/domain/redux-utils'
import type { AnyRecord, RestClass, WriterOptions } from '~/domain/rest'

/** Has the server create and change records through the REST API. */
export const RestMixinProvider = domainMixin(
  {},
  ['restUtils'],
  (Base, { restUtils }) =>
    class extends Base {
      /**
       * Has the server make a record of the body, which a class's own `create` forms from its fields.
       * Gives the new instance, null when there is none, and no value while it cannot be read.
       */
      $create(body: object, options?: WriterOptions<unknown>) {
        const create = restUtils.create<this>(this.$class as RestClass<this>, {
          ...options,
          getBody: () => angular.toJson({ ...body, id: getNewId(this) }),
        })
        return create(this, undefined)
      }

      /** Sends the changed fields of a valid instance; without any it resolves with null. */
      update() {
        return restUtils.update(this.$class)(this)
      }
    },
)

/** Has the server change the status of records. */
export const StatusMixinProvider = domainMixin(
  {},
  ['restUtils'],
  (Base, { restUtils }) =>
    class WithStatus extends Base {
      /** Takes plain records of the class, too. */
      static updateStatus(record: AnyRecord, status: string, comment?: string) {
        const Class = getDomainClass(record) as RestClass<unknown>
        return restUtils.updateStatus(Class)(record, status, comment)
      }

      updateStatus(status: string, comment?: string) {
        return WithStatus.updateStatus(this, status, comment)
      }
    },
)

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    RestMixin: ServiceOf<typeof RestMixinProvider>
    StatusMixin: ServiceOf<typeof StatusMixinProvider>
  }
}
