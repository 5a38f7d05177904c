import { toStringStatic as nameOfAsset } from '~/assets/domain/asset'
import { type DomainLink, domainClass, type ServiceOf } from '~/domain/entities'
import type { FirebaseQueueService } from '~/domain/queue'
import { sendCommand } from '~/domain/queue/send-command'
import { ASSET_PROJECT_CLASS_NAME, ASSET_PROJECT_COLLECTION } from '~/projects/names'
import { workStatusFields } from './work-status'

/** How an asset is called where it is named with its project. */
export const getFullName = (
  project: { name?: string } | null | undefined,
  asset: Parameters<typeof nameOfAsset>[0],
  fallback: string | null = 'project',
) => (project && asset ? `${project.name} | ${nameOfAsset(asset)}` : fallback)

/** An asset taken into a project, where it has tasks, a status and members of its own. */
export const AssetProjectDomainProvider = domainClass(
  {
    className: ASSET_PROJECT_CLASS_NAME,
    collection: ASSET_PROJECT_COLLECTION,
    mixins: ['OrgIdMixin', 'MetricMixin', 'FeedableMixin', 'StatusMixin'],
    // Finished work stays, also when this device has not heard yet that it is finished.
    deleteEntity: [
      '$link',
      'FirebaseQueueService',
      (link: DomainLink, queue: FirebaseQueueService) =>
        sendCommand(queue, { ...link, method: 'delete', isOpen: true }),
    ],
    fields: {
      asset: { type: 'Domain', domainClass: 'AssetDomain' },
      project: { type: 'Domain', domainClass: 'ProjectDomain' },
      ...workStatusFields,
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },

      members: { type: 'DomainCollection', domainClass: 'UserDomain' },
      assetTasks: {
        type: 'DomainCollection',
        domainClass: 'AssetTaskDomain',
        link: 'assetProject',
      },
      privateAssetTasks: {
        type: 'DomainCollection',
        domainClass: 'AssetTaskDomain',
        link: 'assetProject',
        onlyWhen: 'isPrivate',
      },
    },
  },
  [],
  (Base) =>
    class AssetProjectDomain extends Base {
      static readonly fallbackIdProperty = 'projectId'
      static readonly updateStatusFallbackMethod = 'asset-projects/status/update'

      getProjectName() {
        return this.project ? this.project.name : false
      }

      getFullName() {
        return this.$loaded().then(() => getFullName(this.project, this.asset))
      }

      /** Null while the project or the asset is still loading. */
      getFullNameSync() {
        return getFullName(this.project, this.asset, null)
      }

      override toString() {
        return this.asset ? String(this.asset) : ''
      }

      /** Waits until its asset can be named. */
      toStringAsync() {
        return this.$getDomainLink('asset').then(() => String(this))
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    AssetProjectDomain: ServiceOf<typeof AssetProjectDomainProvider>
  }
}
