import { newRecordId } from '~/core-utilities/record-id'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { asyncStorage, memberKey } from '~/core-utilities/storage'
import type { PendingUploadRecord } from './pending-upload'
import type { PersistentUploaderService } from './uploader-service'

// In a browser the queue lives as long as its page, which goes when another member signs in there.

interface LeftFile {
  file: File
  record: PendingUploadRecord
}

const getKey = (userId: string) => memberKey(userId, 'files')

/** Keeps the signed-in member's files on the device until they return, beside those of other tabs. */
export async function leaveFiles(queue: PersistentUploaderService) {
  const left = queue.getAll().flatMap((record): LeftFile[] => {
    const file = queue.getFile(record.key)
    return file ? [{ file, record }] : []
  })
  const userId = getSignedInUserId()
  if (userId && left.length > 0)
    await asyncStorage.setItem(`${getKey(userId)}/${newRecordId()}`, left)
}

/** Goes on with what the member has left there, in the first tab that asks. */
export async function takeUpFiles(queue: PersistentUploaderService, userId: string) {
  const left = await asyncStorage.takeGroup<LeftFile[]>(getKey(userId))
  for (const { file, record } of left.flat()) queue.upload(queue.addFile(file, record))
}
