import angular from 'angular'
import { ASSET_CLASS_NAME, ASSET_COLLECTION } from '~/assets/names'
import { getLinkId } from '~/core-utilities/links'
import { abbreviate } from '~/core-utilities/lists'
import { domainClass, type ServiceOf } from '~/domain/entities'
import type { Services } from '~/platform/services'

/** The name of a record of either kind; one without a name goes by its code. */
export const toStringStatic = (
  asset?: { name?: string | null; identifier?: string | null } | null,
) => (asset ? asset.name || asset.identifier : null)

/** A thing in the field that an organization works on: a site, a machine, a mast. */
export const AssetDomainProvider = domainClass(
  {
    className: ASSET_CLASS_NAME,
    collection: ASSET_COLLECTION,
    mixins: ['OrgMixin', 'AvatarMixin', 'FeedableMixin'],
    fields: {
      name: { type: 'string', nullable: true },
      /** The organization's own code for it. */
      identifier: { type: 'string', nullable: true },
      geo: { type: 'GeoJSON', nullable: true },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },

      assetProjects: {
        type: 'DomainCollection',
        domainClass: 'AssetProjectDomain',
        link: 'asset',
      },
      dataTags: { type: 'DomainCollection', domainClass: 'DataTagLinkDomain' },
    },
  },
  ['$injector', 'restUtils'],
  (Base, { $injector, restUtils }) => {
    class AssetDomain extends Base {
      create(): angular.IPromise<AssetDomain | null | undefined> {
        return create(this, undefined)
      }

      update() {
        return update(this)
      }

      getAssetProject(projectId: string) {
        const assetProjects = $injector.get<Services['AssetProjectDomain']>('AssetProjectDomain')
        return assetProjects.$get(this.$id + projectId)
      }

      getAvatarInitials() {
        return abbreviate(this.toString())
      }

      override toString() {
        return toStringStatic(this) ?? ''
      }
    }

    const create = restUtils.create<AssetDomain>(AssetDomain, {
      getBody: (asset) => {
        const { name, identifier, geo } = asset
        return angular.toJson({
          name,
          identifier,
          geo: geo ? angular.toJson(geo) : null,
          orgId: getLinkId(asset, 'organization'),
        })
      },
    })
    const update = restUtils.update(AssetDomain)
    return AssetDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    AssetDomain: ServiceOf<typeof AssetDomainProvider>
  }
}
