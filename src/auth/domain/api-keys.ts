/*
 * Declares the class for the stored keys, with three text fields, and gives it a shortcut to the
 * one entry used.
 */
import { API_KEYS_COLLECTION } from '~/auth/names'
import { domainClass, type ServiceOf } from '~/domain/entities'

const CURRENT_KEYS = 'current-keys'

/** The client's keys for outside services. */
export const ApiKeysDomainProvider = domainClass(
  {
    className: 'ApiKeysDomain',
    collection: API_KEYS_COLLECTION,
    fields: {
      googleMaps: { type: 'string' },
      filepickerApi: { type: 'string' },
      googleApi: { type: 'string' },
    },
  },
  [],
  (Base) => {
    class ApiKeysDomain extends Base {
      static $getKeyChain() {
        // Names the class instead of using this, so the method also works when it is passed around
        // on its own.
        return ApiKeysDomain.$get(CURRENT_KEYS)
      }
    }
    return ApiKeysDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    ApiKeysDomain: ServiceOf<typeof ApiKeysDomainProvider>
  }
}
