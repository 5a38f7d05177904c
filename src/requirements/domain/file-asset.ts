/*
 * Defines the record of one uploaded file version: its fields, its review status, the link to its
 * file and the text that it is called by. A chosen status goes through toggleReview before
 * anything is sent, whether it comes from an instance or from a plain record. The text needs two
 * linked records, read in turn: the fulfilment, then the fulfilment's requirement. A map shared by
 * the instances remembers them, so toString can answer at once, while toStringAsync waits.
 */
import type angular from 'angular'
import { truncateName } from '~/core-utilities/file-names'
import { getLink } from '~/core-utilities/links'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { getDomainLink } from '~/domain/redux-utils'
import type { AnyRecord } from '~/domain/rest'
import { getFileId } from '~/files/file-kinds'
import { FILE_COLLECTION } from '~/files/names'
import { toggleReview } from '~/requirements/file-review'
import { FILE_ASSET_COLLECTION } from '~/requirements/names'
import type { FileAssetStatus } from '~/requirements/requirement-record'

/**
 * The ellipsis counts too: 'Bundle labels' has 13 characters and becomes 'Bundle labe…', which has
 * 12.
 */
const LONGEST_NAME = 12

/** What the name of a file is made of. */
interface Metadata {
  fulfillment: { ord?: number | null } | null
  requirement: { name?: string } | null
}

/**
 * Null unless both parts are there, so that callers can fall back with ??. Testing the type of
 * ord, not its truth, lets a 0 through.
 */
function nameOf({ fulfillment, requirement }: Metadata) {
  const { name } = requirement ?? {}
  const { ord } = fulfillment ?? {}
  if (!name || typeof ord !== 'number') return null
  return `${truncateName(name, LONGEST_NAME)} ${ord}`
}

/**
 * UTC gives the same hour whatever the reader's time zone, while the undefined locale keeps the
 * reader's own format.
 */
const toDateText = (date?: Date | null) =>
  date?.toLocaleString(undefined, { dateStyle: 'short', timeStyle: 'short', timeZone: 'UTC' }) ?? ''

/**
 * A fulfilment that can't be read rejects the whole load; only the second read is forgiven.
 */
async function loadMetadata(fileAsset: object): Promise<Metadata> {
  const fulfillment = await getDomainLink(fileAsset, 'fulfillment')
  // A requirement that can't be read leaves the file without its name, and no more.
  const requirement = await getDomainLink(fulfillment, 'requirement').catch(() => null)
  return { fulfillment, requirement } as Metadata
}

type ReviewedRecord = AnyRecord & { status?: FileAssetStatus | null; isArchived?: boolean | null }

/** One version of a fulfilment's file, and what was said of it. */
export const FileAssetDomainProvider = domainClass(
  {
    className: 'FileAssetDomain',
    collection: FILE_ASSET_COLLECTION,
    mixins: ['OrgIdMixin', 'FeedableMixin'],
    fields: {
      fulfillment: { type: 'DomainLink', domainClass: 'FileFulfillmentDomain', nullable: true },
      file: { type: 'Domain', domainClass: 'FileDomain', nullable: true },
      status: {
        type: 'string',
        inList: ['submitted', 'approved', 'rejected', 'archived'],
        nullable: true,
      },
      isArchived: { type: 'boolean', defaultValue: false },
      tsk: { type: 'string', nullable: true },
      aTk: { type: 'string', nullable: true },
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      updatedBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },
    },
  },
  ['$q', 'restUtils'],
  (Base, { $q, restUtils }) => {
    // Holds a promise while a load runs and the metadata once it succeeds; weak keys don't keep
    // unused records in memory.
    const metadata = new WeakMap<object, Metadata | PromiseLike<void>>()

    return class FileAssetDomain extends Base {
      static readonly fallbackIdProperty = 'fileAssetId'
      static readonly updateStatusFallbackMethod = 'requirements/files/update-file-asset-status'

      /** Choosing the status that the file has takes the decision back. Takes plain records, too. */
      static updateStatus(
        record: ReviewedRecord,
        chosen: FileAssetStatus,
      ): angular.IPromise<unknown> {
        // On an approved, unarchived file, choosing 'approved' sends 'submitted'. Choosing
        // 'submitted' on a submitted file gives null, hence the rejection below.
        const status = toggleReview(record, chosen)
        return status
          ? restUtils.updateStatus(FileAssetDomain)(record, status)
          : $q.reject({
              code: 'requirements.status.change.error.samestatus.message',
              rejectedValue: chosen,
            })
      }

      updateStatus(chosen: FileAssetStatus) {
        return FileAssetDomain.updateStatus(this as ReviewedRecord, chosen)
      }

      /** Once only: another file is another version. */
      setFileDomain(file: unknown) {
        const refuse = (reason: string) => $q.reject(`FileAssetDomain.setFileDomain ${reason}`)
        if (!file) return refuse('missing required argument fileDomain')
        // Checked before the link is set, so a refused call leaves the record as it was.
        if (getLink(this, 'file')?.id) return refuse("attempting to update immutable field 'file'")
        this.$setLink('file', { id: getFileId(file), collection: FILE_COLLECTION })
        return this.$save()
      }

      /** Never waits: the name takes the place of the date once it is known. */
      override toString() {
        // Read before the load starts, so the first call returns the date. The promise is stored
        // at once, which keeps later calls from loading again; rememberMetadata replaces it after
        // its await.
        const known = metadata.get(this)
        if (!known) metadata.set(this, this.rememberMetadata())
        const name = known && 'requirement' in known ? nameOf(known) : null
        return name ?? toDateText(this.dateCreated)
      }

      /**
       * Uses what toString has remembered, but does not store what it loads itself. An unreadable
       * fulfilment rejects here instead of giving the date.
       */
      async toStringAsync() {
        const known = metadata.get(this)
        const name = known && 'requirement' in known ? nameOf(known) : null
        return name ?? nameOf(await loadMetadata(this)) ?? toDateText(this.dateCreated)
      }

      /**
       * After a failure the settled promise stays in the map, so toString keeps to the date and
       * does not load again for this instance.
       */
      private async rememberMetadata() {
        try {
          metadata.set(this, await loadMetadata(this))
        } catch {
          // Without its requirement the file is called by its date.
        }
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    FileAssetDomain: ServiceOf<typeof FileAssetDomainProvider>
  }
}
