/*
 * Registers the file records and the address cache they inject; what it exports is the module's
 * name.
 */
import angular from 'angular'
import { gatewayModule } from '~/files/gateway'
import { FileDomainProvider } from './file'
import { buildFileUrlCache } from './file-url-cache'

export const fileRecordsModule = angular
  .module('app.files.records', ['domain', gatewayModule])
  .provider('FileDomain', FileDomainProvider)
  .factory('FileUrlCache', buildFileUrlCache).name
