/*
 * Defines the asset record for the domain layer: its fields and links, and a class with its own
 * ways to create, name and look up. The display name is worked out in one function that also takes
 * plain objects and null; the class's toString() goes through it, and the avatar initials go
 * through toString(). The closing declaration makes the service known to the typed list of
 * services.
 */
import { ASSET_CLASS_NAME, ASSET_COLLECTION } from '~/assets/names'
import { abbreviate } from '~/core-utilities/lists'
import { domainClass, type ServiceOf } from '~/domain/entities'

/** The name of a record of either kind; one without a name goes by its code. */
export const toStringStatic = (
  asset?: { name?: string | null; identifier?: string | null } | null,
) => (asset ? asset.name || asset.identifier : null)

/** A thing in the field that an organization works on: a site, a machine, a mast. */
export const AssetDomainProvider = domainClass(
  {
    className: ASSET_CLASS_NAME,
    collection: ASSET_COLLECTION,
    mixins: ['OrgMixin', 'AvatarMixin', 'FeedableMixin', 'RestMixin'],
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
  ['$injector'],
  (Base, { $injector }) =>
    class AssetDomain extends Base {
      create() {
        const { name, identifier } = this
        // The place is sent as JSON text, not as an object, and as null where there is none.
        const geo = this.geo ? JSON.stringify(this.geo) : null
        // The link to the organization has to be set by now, since its id is read straight from
        // it.
        return this.$create({ name, identifier, geo, orgId: this.$getLink('organization').id })
      }

      getAssetProject(projectId: string) {
        // The record that joins an asset to a project is found by both ids in a row, the asset's
        // first: "a1" and "p2" give "a1p2".
        return $injector.get('AssetProjectDomain').$get(this.$id + projectId)
      }

      getAvatarInitials() {
        return abbreviate(this.toString())
      }

      override toString() {
        // Without a name and a code there is no text to show; a string is promised here, so it
        // becomes an empty one.
        return toStringStatic(this) ?? ''
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    AssetDomain: ServiceOf<typeof AssetDomainProvider>
  }
}
