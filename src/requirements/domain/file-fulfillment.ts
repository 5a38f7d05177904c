import { domainClass, type ServiceOf } from '~/domain/entities'
import { FILE_FULFILLMENT_COLLECTION } from '~/requirements/names'

/** A place for one file of a requirement, with the versions that it has held. */
export const FileFulfillmentDomainProvider = domainClass(
  {
    className: 'FileFulfillmentDomain',
    collection: FILE_FULFILLMENT_COLLECTION,
    mixins: ['OrgIdMixin', 'FeedableMixin'],
    fields: {
      /** Of an asset's task or of others: its collection tells. */
      requirement: { type: 'DomainLink', nullable: true },
      ord: { type: 'number', nullable: true },
      /** The id of the task, or of the asset's task. */
      tsk: { type: 'string', nullable: true },
      aTk: { type: 'string', nullable: true },
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['ArchivableMixin'],
  (Base, { ArchivableMixin }) =>
    class FileFulfillmentDomain extends ArchivableMixin(
      Base,
      'FileAssetDomain',
      'fileAsset',
      'fulfillment',
    ) {
      /** Where another version of this file goes. */
      $generateFileRequest<Request>(requirement: {
        $generateFileRequest(fulfillment: object): Request
      }) {
        return requirement.$generateFileRequest(this)
      }

      override toString() {
        const status = this.currentFileAsset?.status
        return `${this.dateCreated}${status ? ` - ${status}` : ''}`
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    FileFulfillmentDomain: ServiceOf<typeof FileFulfillmentDomainProvider>
  }
}
