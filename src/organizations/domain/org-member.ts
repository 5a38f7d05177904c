/*
 * Declares the membership record, whose text form is the role while it is active.
 */
import { relationClass, type ServiceOf } from '~/domain/entities'

/** The membership of one user in an organization. */
export const OrgMemberDomainProvider = relationClass(
  {
    className: 'OrgMemberDomain',
    fields: {
      isActive: { type: 'boolean' },
      role: { type: 'DomainLink' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  [],
  (Base) =>
    class OrgMemberDomain extends Base {
      override toString() {
        // An active member needs a role, as its id is read unchecked; an inactive one is shown
        // without a look at the role.
        return this.isActive ? this.role.id : 'Inactive'
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    OrgMemberDomain: ServiceOf<typeof OrgMemberDomainProvider>
  }
}
