import { take } from 'rxjs'
import { APPLICATION_PERMISSION_CLASS_NAME, APPLICATION_PERMISSION_COLLECTION } from '~/auth/names'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { injectable, type Services } from '~/platform/services'

/** Which features of the app an organization has, under the organization's id. */
export const ApplicationPermissionDomainProvider = domainClass({
  className: APPLICATION_PERMISSION_CLASS_NAME,
  collection: APPLICATION_PERMISSION_COLLECTION,
  fields: { videoChat: { type: 'boolean' } },
})

/** Tells the features as the stored record, or null while an organization has none. */
export class ApplicationPermissionsService {
  constructor(private readonly records: Pick<Services['ApplicationPermissionDomain'], 'observe'>) {}

  /** Once, and ends. */
  getPermissions(orgId: string) {
    return this.watchPermissions(orgId).pipe(take(1))
  }

  watchPermissions(orgId: string) {
    return this.records.observe(orgId)
  }
}

export const buildApplicationPermissionsService = injectable(
  [APPLICATION_PERMISSION_CLASS_NAME],
  (records) => new ApplicationPermissionsService(records),
)

declare module '~/platform/services' {
  interface Services {
    ApplicationPermissionDomain: ServiceOf<typeof ApplicationPermissionDomainProvider>
    applicationPermissionsService: ApplicationPermissionsService
  }
}
