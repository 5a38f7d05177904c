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

/** Keeps the signed-in member's files on the device until they return. */
export async function leaveFiles(queue: PersistentUploaderService) {
  const left = queue.getAll().flatMap((record): LeftFile[] => {
    const file = queue.getFile(record.key)
    return file ? [{ file, record }] : []
  })
  const userId = getSignedInUserId()
  if (userId && left.length > 0) await asyncStorage.setItem(getKey(userId), left)
}

/** Goes on with what the member has left there. */
export async function takeUpFiles(queue: PersistentUploaderService, userId: string) {
  const left = await asyncStorage.getItem<LeftFile[]>(getKey(userId))
  if (!left) return
  for (const { file, record } of left) queue.upload(queue.addFile(file, record))
  await asyncStorage.removeItem(getKey(userId))
}
