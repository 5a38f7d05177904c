import type angular from 'angular'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { keyIsValid } from '~/domain/realtime/keys'
import { INVITE_ACCESS_CODE_COLLECTION } from '~/organizations/names'

/** What the link in an invitation's letter leads to. Its id is the code, which is secret. */
export const OrganizationInviteAccessCodeDomainProvider = domainClass(
  {
    className: 'OrganizationInviteAccessCodeDomain',
    collection: INVITE_ACCESS_CODE_COLLECTION,
    fields: {
      organizationName: { type: 'string' },
      inviterName: { type: 'string' },
      inviteeName: { type: 'string', nullable: true },
      inviteeEmail: { type: 'email' },
      inviteId: { type: 'string' },
      expires: { type: 'Date' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['$q', 'fetchUtils'],
  (Base, { $q, fetchUtils }) =>
    class OrganizationInviteAccessCodeDomain extends Base {
      /**
       * Null also for a code that was damaged on its way. The server is asked each time, as what the
       * device holds may speak of an invitation that is gone.
       */
      static override $get<Instance>(this: new (data?: object) => Instance, accessCode: string) {
        if (!keyIsValid(accessCode)) return $q.resolve(null)
        OrganizationInviteAccessCodeDomain.$$records.forget(accessCode)
        // biome-ignore lint/complexity/noThisInStatic: it builds instances of this class
        return super.$get(accessCode) as angular.IPromise<Instance | null>
      }

      /** Has the server write to the invited person once more, with another code. */
      static requestNewCode(accessCode: string) {
        const url = apiUrl('organization-invite-code-refresh', accessCode)
        return fetchUtils.request(url, { method: 'PUT' })
      }

      requestNewCode() {
        return OrganizationInviteAccessCodeDomain.requestNewCode(this.$id)
      }

      /** Makes the invitation one of the signed-in member's. */
      associateUser() {
        const url = apiUrl('organization-invite-codes', this.$id, 'acknowledge')
        return fetchUtils.requestWithAuth<{ inviteId: string }>(url, { method: 'PUT' })
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    OrganizationInviteAccessCodeDomain: ServiceOf<typeof OrganizationInviteAccessCodeDomainProvider>
  }
}
