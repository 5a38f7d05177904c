import { ownChange$ } from '~/core-utilities/own-changes'
import { getFileId } from '~/files/file-kinds'
import type { Services } from '~/platform/services'
import { addFileToRequirement } from '~/requirements/add-file'
import { ADD_FILE_TO_REQUIREMENT, type NewUpload } from './pending-upload'

/**
 * Does what an upload's text asks for once its file is stored. The text comes from the device's
 * storage, so it is never run: it must be one that is known here.
 */
export async function runSuccessAction(
  queue: Services['FirebaseQueueService'],
  {
    onSuccess,
    onSuccessLocals,
    user = null,
  }: Pick<NewUpload, 'onSuccess' | 'onSuccessLocals' | 'user'>,
  file: unknown,
) {
  if (!onSuccess) return
  const { id, collection } = (onSuccessLocals ?? {}) as { id?: string; collection?: string }
  if (onSuccess !== ADD_FILE_TO_REQUIREMENT || !id || !collection)
    throw new Error(`Nobody knows how to "${onSuccess}" for "${collection}/${id}"`)
  await addFileToRequirement(queue, { id, collection }, getFileId(file), user)
  ownChange$.next()
}
