/*
 * Registers the upload services with Angular and chooses the uploader by the kind of build. A
 * phone build gets the one that also looks after copies of photos and late shots, any other build
 * the plain queue. Both go by one name, so screens inject the same service and have to check
 * whether a phone operation is there.
 */
import angular from 'angular'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { FileUtilities } from '~/core-utilities/file-names'
import { getServices, injectable } from '~/platform/services'
import { DeviceCopies } from './device-copies'
import { LateShots } from './late-shots'
import { buildLocalFileDataService } from './local-file-data-service'
import { UploadStatus } from './pending-upload'
import { PhoneUploaderService } from './phone-uploader-service'
import { buildFileDataCacheService } from './upload-store'
import { buildUploaderFactory, type UploaderFactory } from './uploader-factory'
import { NEEDS, PersistentUploaderService } from './uploader-service'

const buildPersistentUploaderService = injectable(
  ['$injector', 'authCacheService'],
  ($injector, authCacheService) => {
    // NEEDS lists what the uploaders take from the injector. The cache is injected separately, for
    // the two helpers of the phone.
    const services = getServices($injector, NEEDS)
    // Angular calls a factory once for each injector, so the choice holds, and all users share one
    // queue.
    return isPhoneBuild()
      ? new PhoneUploaderService(
          services,
          new DeviceCopies(authCacheService),
          new LateShots(authCacheService, services.DeviceServices),
        )
      : new PersistentUploaderService(services)
  },
)

export const uploadModule = angular
  .module('app.core-utilities.upload-service', [])
  .constant('UPLOAD_STATUS', UploadStatus)
  .factory('fileDataCacheService', buildFileDataCacheService)
  .service('FileUtilities', FileUtilities)
  .factory('LocalFileDataService', buildLocalFileDataService)
  .factory('PersistentUploaderService', buildPersistentUploaderService)
  .factory('PersistentUploaderFactory', buildUploaderFactory).name

/** What only a phone offers: screens ask for it before they use it. */
type PhoneOperation = 'awaitShot' | 'tryUpload' | 'tryUploads' | 'cancelUpload' | '$$retrieveFile'

/**
 * This adds types alone. The names must match those registered above, as the compiler doesn't
 * compare them.
 */
declare module '~/platform/services' {
  interface Services {
    FileUtilities: FileUtilities
    PersistentUploaderFactory: UploaderFactory
    /**
     * Partial makes the phone's operations possibly undefined, so under strict checks a call
     * without a test for them doesn't compile.
     */
    PersistentUploaderService: PersistentUploaderService &
      Partial<Pick<PhoneUploaderService, PhoneOperation>>
  }
}
