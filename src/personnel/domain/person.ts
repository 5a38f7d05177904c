import { getLinkId } from '~/core-utilities/links'
import { abbreviate } from '~/core-utilities/lists'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { PERSON_CLASS_NAME, PERSONNEL_COLLECTION } from '~/personnel/names'
import { isUser } from '~/personnel/people-record'

/** No longer than the database takes it. */
const LINE = { type: 'string', nullable: true, maxSize: 1000 } as const

/**
 * Someone whom an organization works with. A user has one person of their own, with the user's id, and
 * in each organization a profile that is an alias for it; anyone else is a mere contact.
 */
export const PersonDomainProvider = domainClass(
  {
    className: PERSON_CLASS_NAME,
    collection: PERSONNEL_COLLECTION,
    mixins: ['AvatarMixin', 'RestMixin'],
    fields: {
      name: LINE,
      firstName: { type: 'string', nullable: true },
      lastName: { type: 'string', nullable: true },
      /** The job title. */
      role: LINE,
      phone: { ...LINE, widget: 'tel' },
      email: { ...LINE, widget: 'email' },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain', nullable: true },
      aliasFor: { type: 'Domain', domainClass: 'PersonDomain', nullable: true },
      // Written by the server alone.
      lastOnline: { type: 'Date', nullable: true },
      lastSeen: { type: 'Date', nullable: true },
      user: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      teams: { type: 'DomainCollection', domainClass: 'TeamDomain' },
      // Each entry says which organization that profile is for.
      aliases: { type: 'DomainCollection', domainClass: 'PersonDomain', link: 'aliasFor' },
    },
  },
  [],
  (Base) => {
    class PersonDomain extends Base {
      static readonly isUser = isUser

      /** The profile that a user's own person has in an organization; null when there is none. */
      static getOrganizationProfile(personId: string, orgId: string) {
        return PersonDomain.$get(personId).then(async (person) => {
          if (!person || getLinkId(person, 'organization') === orgId) return person
          const findIn = (aliases: object | null) =>
            Object.entries(aliases ?? {}).find(([, organization]) => organization === orgId)?.[0]
          // The device keeps a list that is followed, and knows it without a network too.
          const known = findIn(person.$getAliasesRelations())
          const id = known ?? findIn(await person.$getAllAliasesRelations())
          return id ? PersonDomain.$get(id) : null
        })
      }

      create() {
        const { firstName, lastName, role, phone, email } = this
        // Lists show somebody by the display name alone.
        if (!this.name?.trim()) this.name = [firstName, lastName].filter(Boolean).join(' ') || null
        const { name } = this
        const orgId = this.$getLink('organization').id
        return this.$create({ name, firstName, lastName, role, phone, email, orgId })
      }

      getOrganizationProfile(orgId: string) {
        return PersonDomain.getOrganizationProfile(this.$id, orgId)
      }

      isUser() {
        return PersonDomain.isUser(this)
      }

      getCasualName() {
        return this.firstName || this.name
      }

      /** Whose data a profile shows; null while that person is still loading. */
      getDelegatePerson() {
        return getLinkId(this, 'aliasFor') ? this.aliasFor : this
      }

      getEmail() {
        return this.email || this.aliasFor?.email
      }

      override toString() {
        return this.aliasFor?.name ?? this.name ?? ''
      }

      getAvatarInitials() {
        return abbreviate(this.toString())
      }

      getAvatarIndex() {
        return this.aliasFor?.avc ?? this.avc
      }
    }
    return PersonDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    PersonDomain: ServiceOf<typeof PersonDomainProvider>
  }
}
