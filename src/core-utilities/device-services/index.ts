/*
 * Registers both service factories with Angular, and exports the device queries and storage
 * functions for direct import.
 */
import angular from 'angular'
import { buildDeviceServices, buildDeviceServicesImpl } from './device-services'

export type { PositionPayload } from './current-position'
export * from './device'
export {
  deleteStoredFile,
  ensurePath,
  findPageAddress,
  isNotFound,
  readStoredFile,
  removeStoredFile,
  SHARED_STORAGE,
  type TellPlace,
  toStoredAddress,
  toStoredPath,
} from './phone-storage'

/**
 * `.name` leaves the module's name here, which the module below lists as its dependency, so that
 * `DeviceServicesImpl` can be injected there.
 */
const implementationModule = angular
  .module('app.core-utilities-implementation.device-services', [])
  .factory('DeviceServicesImpl', buildDeviceServicesImpl).name

export const deviceServicesModule = angular
  .module('app.core-utilities.device-services', [implementationModule])
  .factory('DeviceServices', buildDeviceServices).name
