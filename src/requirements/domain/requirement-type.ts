/*
 * Defines the record of a named kind of requirement that belongs to an organization, with singular
 * and plural names and an optional description.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'

/** A kind of files that an organization asks for again and again. */
export const RequirementTypeDomainProvider = domainClass(
  {
    className: 'RequirementTypeDomain',
    collection: 'requirement-types',
    mixins: ['OrgMixin'],
    fields: {
      name: { type: 'string' },
      namePlural: { type: 'string' },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  [],
  (Base) =>
    class RequirementTypeDomain extends Base {
      /**
       * Gives code that turns records into text the singular name; namePlural has to be read by
       * itself.
       */
      override toString() {
        return this.name
      }
    },
)

/**
 * Adds the class to the typed list of services, under the string that it is registered with.
 */
declare module '~/platform/services' {
  interface Services {
    RequirementTypeDomain: ServiceOf<typeof RequirementTypeDomainProvider>
  }
}
