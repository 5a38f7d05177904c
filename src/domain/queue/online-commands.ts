import type angular from 'angular'
import { OFFLINE } from '~/core-utilities/failures'
import type { Services } from '~/platform/services'
import type { FirebaseQueueService } from './queue-service'
import { sendCommand } from './send-command'

/** Sends commands to records that only the server writes. Offline it refuses at once. */
export const buildCommandSender =
  (
    $q: angular.IQService,
    connection: Pick<Services['FirebaseConnectionService'], 'online'>,
    queue: FirebaseQueueService,
  ) =>
  <Reply>(method: string, payload: object): angular.IPromise<Reply> =>
    connection.online ? sendCommand<Reply>(queue, { method, ...payload }) : $q.reject(OFFLINE)
