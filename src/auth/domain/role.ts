/*
 * Declares the record classes for roles and for the permissions that a role holds. A role's
 * permissions field refers to the other class by the string 'PermissionDomain', so that string and
 * the className of the second class have to stay equal.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'

/** A role that members can have, and the permissions that it grants. The server keeps them. */
export const RoleDomainProvider = domainClass(
  {
    className: 'RoleDomain',
    collection: '_roles',
    fields: {
      name: { type: 'string' },
      description: { type: 'string', widget: 'textarea' },
      permissions: { type: 'DomainCollection', domainClass: 'PermissionDomain' },
    },
  },
  [],
  (Base) =>
    class RoleDomain extends Base {
      static readonly DEFAULT_ROLES_COLLECTION = '_roles-default'
    },
)

export const PermissionDomainProvider = domainClass(
  {
    className: 'PermissionDomain',
    collection: '_permissions',
    fields: {
      name: { type: 'string' },
      description: { type: 'string', widget: 'textarea' },
    },
  },
  [],
  (Base) =>
    class PermissionDomain extends Base {
      /**
       * Used wherever a permission is turned into text, so String(permission) gives its name.
       */
      override toString() {
        return this.name
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    RoleDomain: ServiceOf<typeof RoleDomainProvider>
    PermissionDomain: ServiceOf<typeof PermissionDomainProvider>
  }
}
