/*
 * Turns the records of the upload queue into entries of unsent work, anew each time the queue
 * emits, and passes the wishes to send, keep or forget them back to that queue.
 */
import { map } from 'rxjs'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { isImageFile } from '~/files/file-kinds'
import { withServices } from '~/platform/services'
import type { UnsentSource, UnsentWork } from '~/state/unsent/unsent-work'
import { PENDING, type PendingUploadRecord } from './pending-upload'

const describe = (record: PendingUploadRecord): UnsentWork => {
  const { path, user, name, filename, type, dateCreated, refusal } = record
  const target = record.onSuccessLocals as { id: string; collection: string } | null | undefined
  // A file that is stored but not yet in its place counts as moving too, as only pending ones do
  // not. A refusal goes before both, whatever the upload status says.
  const isMoving = record.uploadStatus !== PENDING
  return {
    kind: isImageFile({ name: name ?? filename, type }) ? 'photo' : 'file',
    id: path,
    userId: user ?? getSignedInUserId(),
    target: target ? { ...target, name: filename ?? undefined } : undefined,
    since: dateCreated,
    status: refusal ? 'refused' : isMoving ? 'moving' : 'waiting',
    refusal,
    isUnstored: !isPhoneBuild(),
  }
}

export const unsentFiles = withServices(
  ['PersistentUploaderService'],
  ({ PersistentUploaderService: queue }): UnsentSource => ({
    work$: queue.getAll$().pipe(map((records) => records.map(describe))),
    send: () => queue.tryUploads?.(),
    keep: () => queue.leave(),
    forget: () => Promise.all(queue.getAll().map(({ key }) => queue.removeFile(key))),
  }),
)
