import { abbreviate } from '~/core-utilities/lists'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { TEAM_CLASS_NAME, TEAM_COLLECTION } from '~/personnel/names'

/** People who work together, and can be given a task or an access as one. */
export const TeamDomainProvider = domainClass(
  {
    className: TEAM_CLASS_NAME,
    collection: TEAM_COLLECTION,
    mixins: ['AvatarMixin', 'OrgMixin', 'RestMixin'],
    fields: {
      name: { type: 'string' },
      type: { type: 'Domain', domainClass: 'TeamTypeDomain' },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },
      // Profiles and contacts, never the users' own persons.
      members: {
        type: 'DomainCollection',
        domainClass: 'PersonDomain',
        relationClass: 'TeamRoleDomain',
      },
    },
  },
  ['$q', 'FirebaseQueueService'],
  (Base, { $q, FirebaseQueueService }) => {
    class TeamDomain extends Base {
      /** For watching one membership. */
      static isMemberRef(teamId: string, personId: string) {
        return TeamDomain.$getMembersRelationRef(teamId, personId)
      }

      create() {
        const { name, description } = this
        const [type, orgId] = [this.$getLink('type').id, this.$getLink('organization').id]
        return this.$create({ name, description, type, orgId })
      }

      updateMembers(added?: readonly string[], removed?: readonly string[]) {
        const listed = (ids?: readonly string[]) => (ids?.length ? ids : null)
        const data = { teamId: this.$id, add: listed(added), remove: listed(removed) }
        return sendCommand(FirebaseQueueService, { method: 'teams/members/update', data })
      }

      isMemberRef(personId: string) {
        return TeamDomain.isMemberRef(this.$id, personId)
      }

      isMember(personId: string) {
        return $q
          .resolve(this.$getMembersRelation(personId))
          .then(Boolean)
          .catch(() => false)
      }

      /** A person may be one. */
      isUser() {}

      getCasualName() {
        return this.name
      }

      override toString() {
        return this.name
      }

      getAvatarInitials() {
        return abbreviate(this.name) ?? ''
      }

      getAvatarIndex() {
        return this.avc
      }
    }
    return TeamDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    TeamDomain: ServiceOf<typeof TeamDomainProvider>
  }
}
