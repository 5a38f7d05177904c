import { relationClass, type ServiceOf } from '~/domain/entities'

/** The membership of one person in a team. */
export const TeamRoleDomainProvider = relationClass(
  {
    className: 'TeamRoleDomain',
    fields: {
      name: { type: 'string' },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  [],
  (Base) =>
    class TeamRoleDomain extends Base {
      override toString() {
        return this.name
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    TeamRoleDomain: ServiceOf<typeof TeamRoleDomainProvider>
  }
}
