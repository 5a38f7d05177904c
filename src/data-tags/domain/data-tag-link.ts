/*
 * Joins one tag to one tagged record and leads from that pair to the answers given for it. The
 * link holds only the id of the response, so the answers are loaded when someone asks for them.
 */
import type angular from 'angular'
import { DATA_TAG_LINK_COLLECTION } from '~/data-tags/names'
import { domainClass, type InstanceNamed, type ServiceOf } from '~/domain/entities'

type FormResponse = InstanceNamed<'FormResponseDomain'>

/** By which a record bears a tag. The server makes and removes it. */
export const DataTagLinkDomainProvider = domainClass(
  {
    className: 'DataTagLinkDomain',
    collection: DATA_TAG_LINK_COLLECTION,
    mixins: ['OrgIdMixin'],
    fields: {
      tag: { type: 'string' },
      taggable: { type: 'DomainLink' },
      /** The record's answers to the tag's form. */
      response: { type: 'string', nullable: true },
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
    },
  },
  ['$injector', '$q'],
  (Base, { $injector, $q }) =>
    class DataTagLinkDomain extends Base {
      /**
       * Looks the class up at the time of the call, so a link without a response never asks for
       * it. Null and an empty id both give a promise of null, so callers can chain either way.
       */
      getResponse(): angular.IPromise<FormResponse | null> {
        return this.response
          ? $injector.get('FormResponseDomain').$get(this.response)
          : $q.resolve(null)
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    DataTagLinkDomain: ServiceOf<typeof DataTagLinkDomainProvider>
  }
}
