import angular from 'angular'
import { eventBusModule } from '~/core-utilities/misc'
import { queueModule } from '~/domain/queue'
import { realtimeModule } from '~/domain/realtime'
import { FILE_USAGE } from '~/files/file-usage'
import { buildAwsS3GatewayService } from './gateway-service'
import { buildAwsS3RequestService } from './request-service'

/** The way to the file gateway and through it into the object storage. */
export const gatewayModule = angular
  .module('app.core-utilities.aws-api', [realtimeModule, queueModule, eventBusModule])
  .constant('FILE_USAGE', FILE_USAGE)
  .factory('AwsS3GatewayService', buildAwsS3GatewayService)
  .factory('awsS3RequestService', buildAwsS3RequestService).name
