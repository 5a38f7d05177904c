import { ROOT_API_COLLECTION, ROOT_API_SPEC } from '~/core-utilities/constants'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { FirebaseQueueService, TaskOptions } from './queue-service'
import type { ApiQueueRequest } from './queue-task'

/** Sends a command of the signed-in member to the server. */
export const sendCommand = <Reply = unknown>(
  queue: FirebaseQueueService,
  command: ApiQueueRequest,
  userId = getSignedInUserId(),
  ...options: [TaskOptions?]
) => queue.addTask<Reply>(command, userId, ROOT_API_COLLECTION, ROOT_API_SPEC, ...options)
