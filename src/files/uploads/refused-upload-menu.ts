/*
 * Lets the member retry or delete a refused upload. The menu is shown through the store, and its
 * entries reach the queue only when they are chosen; deletion asks once more before that.
 */
import { menuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { LOSS } from '~/core-components/overlays/popup'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import type { PendingUploadRecord } from './pending-upload'

export const confirmFileDeletion = ($popup: Services['$popup']) =>
  $popup.confirm({
    title: 'Delete File',
    template: 'Are you sure you want to delete this file?',
    cssClass: LOSS,
  })

/** What the server has refused waits for its member, who alone gives it up. */
export function showRefusedUploadMenu(
  services: Pick<Services, '$ngRedux' | '$popup' | 'PersistentUploaderService'>,
  { key, refusal, filename: name }: PendingUploadRecord,
) {
  // An upload without a refusal still goes on by itself or waits for its turn, so it gets no menu.
  if (!refusal) return
  const { $ngRedux, $popup, PersistentUploaderService: queue } = services
  const entries = [
    ...menuEntry('default.retry.label', () => queue.upload(key)),
    ...menuEntry(
      'default.delete.label',
      async () => (await confirmFileDeletion($popup)) && queue.removeFile(key),
      undefined,
      { important: true },
    ),
  ]
  // The refusal is itself a message key, so the title tells why the file was refused, with its
  // filename as `name`.
  $ngRedux.dispatch(
    showRecordMenu(
      { titleMessageId: refusal as MessageKey, titleMessageParams: { name } },
      null,
      entries,
    ),
  )
}
