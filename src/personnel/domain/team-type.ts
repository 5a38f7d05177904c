import { domainClass, type ServiceOf } from '~/domain/entities'
import { TEAM_TYPE_CLASS_NAME, TEAM_TYPE_COLLECTION } from '~/personnel/names'

/** What an organization calls one kind of its teams, such as "Crew" and "Crews". */
export const TeamTypeDomainProvider = domainClass(
  {
    className: TEAM_TYPE_CLASS_NAME,
    collection: TEAM_TYPE_COLLECTION,
    mixins: ['OrgMixin'],
    fields: {
      name: { type: 'string' },
      namePlural: { type: 'string' },
      /** What each team of this type is described by at first. */
      description: { type: 'string', nullable: true, widget: 'textarea' },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      teams: {
        type: 'DomainCollection',
        domainClass: 'TeamDomain',
        link: 'type',
        relationClass: 'TeamRoleDomain',
      },
    },
  },
  [],
  (Base) =>
    class TeamTypeDomain extends Base {
      override toString() {
        return this.name
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    TeamTypeDomain: ServiceOf<typeof TeamTypeDomainProvider>
  }
}
