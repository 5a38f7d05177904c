/*
 * Declares the organization record of the domain layer: its own fields, its links to single
 * records, the collections around it, and the calls that change who belongs to it. The members are
 * reached through a relation class, whereas the other collections name the organization link on
 * their records. Removing a member is an HTTP request, after which ownChange$ fires; a role change
 * and an invitation are commands handed to sendCommand along with the queue service. The instance
 * methods fill in the record's own $id, so they need a record that has one.
 */
import { abbreviate } from '~/core-utilities/lists'
import { ownChange$ } from '~/core-utilities/own-changes'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { ORGANIZATION_CLASS_NAME, ORGANIZATION_COLLECTION } from '~/organizations/names'

/** The name of a record of either kind. */
export const toStringStatic = (organization?: { name?: string } | null) =>
  organization ? organization.name : null

/** The root of everything that its members work on. */
export const OrganizationDomainProvider = domainClass(
  {
    className: ORGANIZATION_CLASS_NAME,
    collection: ORGANIZATION_COLLECTION,
    mixins: ['AvatarMixin'],
    fields: {
      name: { type: 'string' },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      poc: { type: 'DomainLink', domainClass: 'PersonDomain', nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      // While it overrides them, the numbers here take the place of each member's own settings.
      overrideCameraSettings: { type: 'boolean', nullable: true },
      cameraResolution: { type: 'number', nullable: true },
      jpgQuality: { type: 'number', nullable: true },
      vidQuality: { type: 'number', nullable: true },

      members: {
        type: 'DomainCollection',
        domainClass: 'UserDomain',
        relationClass: 'OrgMemberDomain',
      },
      invites: {
        type: 'DomainCollection',
        domainClass: 'OrganizationInviteDomain',
        link: 'organization',
      },
      personnel: { type: 'DomainCollection', domainClass: 'PersonDomain', link: 'organization' },
      teamTypes: { type: 'DomainCollection', domainClass: 'TeamTypeDomain', link: 'organization' },
      teams: { type: 'DomainCollection', domainClass: 'TeamDomain', link: 'organization' },
      forms: { type: 'DomainCollection', domainClass: 'FormDomain', link: 'organization' },
      projects: { type: 'DomainCollection', domainClass: 'ProjectDomain', link: 'organization' },
      privateProjects: {
        type: 'DomainCollection',
        domainClass: 'ProjectDomain',
        link: 'organization',
        onlyWhen: 'isPrivate',
      },
      assets: { type: 'DomainCollection', domainClass: 'AssetDomain', link: 'organization' },
      requirementTypes: {
        type: 'DomainCollection',
        domainClass: 'RequirementTypeDomain',
        link: 'organization',
      },
      dataTags: { type: 'DomainCollection', domainClass: 'DataTagDomain', link: 'organization' },
    },
  },
  ['FirebaseQueueService', 'fetchUtils'],
  (Base, { FirebaseQueueService, fetchUtils }) =>
    class OrganizationDomain extends Base {
      /**
       * Builds a new object for each call, so that what one form enters cannot turn up in another.
       */
      static createOrgRequest() {
        return { name: '', description: '' }
      }

      /** With the flag, the member's profile in the organization goes too. */
      static async removeUser(organizationId: string, userId: string, deleteAlias?: boolean) {
        const url = apiUrl(ORGANIZATION_COLLECTION, organizationId, 'members', userId)
        // An undefined flag is left out of the address, while an explicit false is sent as
        // ?deleteAlias=false, so the two reach the server as different requests.
        const query = deleteAlias === undefined ? '' : `?deleteAlias=${deleteAlias}`
        const reply = await fetchUtils.requestWithAuth(`${url}${query}`, { method: 'DELETE' })
        // Runs only after the request has resolved. When it rejects, the await throws first,
        // nothing is announced and the caller gets the error.
        ownChange$.next()
        return reply
      }

      /**
       * Delegates to the static method, which also serves callers that hold no record but only the
       * two ids.
       */
      removeUser(userId: string, deleteAlias?: boolean) {
        return OrganizationDomain.removeUser(this.$id, userId, deleteAlias)
      }

      /**
       * Changes nothing on this record itself and, unlike removeUser, does not fire ownChange$;
       * the caller gets whatever sendCommand gives.
       */
      changeRole(targetUser: string, role: string) {
        const method = 'organizations/roles/change'
        return sendCommand(FirebaseQueueService, {
          method,
          organization: this.$id,
          targetUser,
          role,
        })
      }

      /**
       * Both arguments are strings, so the compiler would not notice if name and address were
       * swapped.
       */
      sendInvite(inviteeName: string, email: string) {
        const method = 'organization_invite'
        return sendCommand(FirebaseQueueService, {
          method,
          organization: this.$id,
          inviteeName,
          email,
        })
      }

      override toString() {
        return this.name
      }

      /**
       * Worked out from the current name at each call, so a renamed organization needs no further
       * update here.
       */
      getAvatarInitials() {
        return abbreviate(this.name)
      }
    },
)

/**
 * Merges into the Services interface for the type checker alone. The key has to equal the
 * className above, or lookups by name would be typed wrongly.
 */
declare module '~/platform/services' {
  interface Services {
    OrganizationDomain: ServiceOf<typeof OrganizationDomainProvider>
  }
}
