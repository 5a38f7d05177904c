/*
 * Gives requirement classes their common fields and one way to change a status. The instance
 * method hands itself to the static `updateStatus`, which turns down changes that can't be made
 * and passes the others to `restUtils` with the record's own class. A refusal is a rejected
 * promise that carries a message code and the status asked for.
 */
import { domainMixin, type ServiceOf } from '~/domain/entities'
import { getDomainClass } from '~/domain/redux-utils'
import type { AnyRecord, RestClass } from '~/domain/rest'
import { isAssetCollection } from '~/requirements/requirement-record'
import { getAssetStatusPermission, getStatusPermission } from '~/requirements/status-permissions'
import { TASK_STATUSES } from '~/tasks/task-status'

/** What all requirements have in common. */
export const AbstractRequirementProvider = domainMixin(
  {
    name: { type: 'string', blank: false },
    description: { type: 'string', nullable: true, widget: 'textarea' },
    status: {
      type: 'string',
      inList: TASK_STATUSES,
      defaultValue: 'pending',
    },
    org: { type: 'string' },
    /** The project's id. */
    prj: { type: 'string' },
    createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
    dateCreated: { type: 'Date' },
    lastUpdated: { type: 'Date' },
    conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },
  },
  ['$q', 'restUtils'],
  (Base, { $q, restUtils }) =>
    class AbstractRequirement extends Base {
      /**
       * Chosen once, when the class is built for its collection.
       */
      static readonly getStatusPermission = isAssetCollection(Base.COLLECTION)
        ? getAssetStatusPermission
        : getStatusPermission

      /** Takes plain records of the class, too. */
      static updateStatus(
        record: AnyRecord & { status?: string },
        status: string,
        comment?: string,
      ) {
        const refuse = (reason: string) =>
          $q.reject({
            code: `requirements.status.change.error.${reason}.message`,
            rejectedValue: status,
          })
        // Comes first, so asking for "has_rejection" on a record that already has it is answered
        // with "samestatus" and not with "invalid".
        if (record.status === status) return refuse('samestatus')
        // This status can't be set by hand through this method, whatever the record's present one
        // is.
        if (status === 'has_rejection') return refuse('invalid')
        // The class is found from the record and not from `this`, which is what lets plain records
        // through.
        const Class = getDomainClass(record) as RestClass<unknown>
        return restUtils.updateStatus(Class)(record, status, comment)
      }

      updateStatus(status: string, comment?: string) {
        return AbstractRequirement.updateStatus(this, status, comment)
      }

      /**
       * The same two conditions as in the static `updateStatus`, as a plain yes or no; change them
       * together.
       */
      isValidStatusProgression(status: string) {
        return status !== this.status && status !== 'has_rejection'
      }

      override toString(): string {
        return this.name
      }
    },
)

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    $$AbstractRequirement: ServiceOf<typeof AbstractRequirementProvider>
  }
}
