import { UNTIL_ANSWERED } from '~/domain/queue/queue-service'
import { sendCommand } from '~/domain/queue/send-command'
import type { Services } from '~/platform/services'
import { ASSET_FILE_REQUIREMENT_COLLECTION, FILE_REQUIREMENT_COLLECTION } from './names'

const COMMANDS = new Map([
  [FILE_REQUIREMENT_COLLECTION, 'requirements/files/add-file'],
  [ASSET_FILE_REQUIREMENT_COLLECTION, 'asset-requirements/files/add-file'],
])

/** Has the server put a stored file into a requirement, where its path says. It may be told twice. */
export const addFileToRequirement = (
  queue: Services['FirebaseQueueService'],
  requirement: { id: string; collection: string },
  fileId: string,
  userId?: string | null,
) => {
  const method = COMMANDS.get(requirement.collection)
  if (!method) throw new Error(`"${requirement.collection}" takes no files`)
  const command = { method, requirementId: requirement.id, fileId }
  return sendCommand(queue, command, userId ?? undefined, UNTIL_ANSWERED)
}
