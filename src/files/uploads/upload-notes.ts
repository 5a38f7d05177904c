import { type NewNote, type Note, NoteState } from '~/app/notifications/note'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { GONE } from '~/core-utilities/failures'
import type { UploadAttempt } from '~/files/gateway/gateway-service'
import type { Services } from '~/platform/services'
import { getWaitingFileText, type PendingUploadRecord } from './pending-upload'
import { confirmFileDeletion } from './refused-upload-menu'
import { isOwn, type UploadRecords } from './upload-records'

const STARTS: Partial<Record<NoteState, string>> = {
  [NoteState.ERROR]: 'Failed to upload',
  [NoteState.COMPLETE]: 'Uploaded',
}

/** The notes by which members follow their uploads, one for each. */
export class UploadNotes {
  /** Also of uploads that have failed, until their next attempt. */
  private readonly ids = new Map<number, number>()
  /** Those that are tried again until they are through. */
  private readonly quiet = new Set<number>()

  constructor(
    private readonly services: Pick<Services, '$popup' | '$translate' | 'NotificationService'>,
    private readonly records: UploadRecords,
    private readonly retry: (key: number) => unknown,
    private readonly giveUp: (key: number) => unknown,
  ) {}

  add(key: number) {
    const { NotificationService: notifications } = this.services
    const former = this.ids.get(key)
    if (former !== undefined) notifications.removeNotification(former)
    const noteId = notifications.addNotification(this.build(key, this.records.get(key)))
    this.ids.set(key, noteId)
    this.records.change(key, { noteId })
    return noteId
  }

  /** It is on its way; its transfer tells how far. */
  follow(key: number, progress?: UploadAttempt['uploadProgress']) {
    const { NotificationService: notifications } = this.services
    const id = this.find(key) ?? this.add(key)
    notifications.updateNotification(id, {
      __noteState: NoteState.INDEFINITE,
      progress: undefined,
    })
    progress?.then((report$) => {
      if (this.find(key) === id) notifications.updateNotificationProgress(id, report$)
    })
  }

  tellWaiting(key: number) {
    const id = this.find(key)
    if (id === undefined) return
    this.services.NotificationService.updateNotification(id, {
      __noteState: NoteState.INFO,
      message: this.services.$translate.text(getWaitingFileText()),
    })
  }

  tellSuccess(key: number) {
    const id = this.find(key)
    if (id !== undefined)
      this.services.NotificationService.updateNotificationPromise(id, Promise.resolve())
    this.ids.delete(key)
  }

  /** Until that ends, a failure that only passes does not ask for its member. */
  keepQuiet(key: number) {
    this.quiet.add(key)
    return () => void this.quiet.delete(key)
  }

  /** Says why, where the upload was refused. */
  tellFailure(key: number) {
    const { NotificationService: notifications, $translate } = this.services
    const record = this.records.get(key)
    if (!record) return
    if (!record.refusal && this.quiet.has(key)) return this.tellWaiting(key)
    const id = this.find(key) ?? this.add(key)
    const { refusal, filename: name } = record
    const errorMessage = refusal && $translate.text(refusal, { name })
    // No page shows what was for something that has gone: the note is the one place to decide on it.
    const mayGo = refusal === GONE.code ? () => this.askToGiveUp(key) : undefined
    notifications.updateNotification(id, { errorMessage, mayGo })
    notifications.updateNotificationPromise(id, Promise.reject(new Error(refusal)))
    this.records.change(key, { noteId: undefined })
  }

  /** What a colleague has left on the device is nobody else's business. */
  removeOthers() {
    for (const [key, id] of this.ids) {
      const record = this.records.get(key)
      if (record && !isOwn(record)) this.services.NotificationService.removeNotification(id)
    }
  }

  private async askToGiveUp(key: number) {
    if (!this.records.get(key)) return true
    const isGivenUp = await confirmFileDeletion(this.services.$popup)
    if (isGivenUp) this.giveUp(key)
    return Boolean(isGivenUp)
  }

  private find(key: number) {
    const id = this.records.get(key)?.noteId
    const exists = id !== undefined && this.services.NotificationService.notificationExists(id)
    return exists ? id : undefined
  }

  private build(key: number, { filename, name }: Partial<PendingUploadRecord> = {}): NewNote {
    const getName = (state: NoteState) =>
      `${STARTS[state] ?? 'Uploading'} ${filename ?? name ?? 'file'}`
    const retry = {
      className: 'button button-small button-assertive',
      label: 'Retry',
      handler: () => {
        // It may have been given up elsewhere.
        if (!this.records.get(key)) return
        this.add(key)
        this.retry(key)
      },
    }
    return {
      name: getName(NoteState.INDEFINITE),
      getNameFromState: (_previous: Note, next: Note) => getName(next.__noteState),
      removal: this.services.NotificationService.REMOVAL.NEVER,
      audio: { [NoteState.COMPLETE]: true, [NoteState.ERROR]: true },
      toasts: { [NoteState.COMPLETE]: isPhoneBuild(), [NoteState.ERROR]: true },
      // In a browser what waits goes on by itself.
      actions: { [NoteState.ERROR]: retry, ...(isPhoneBuild() && { [NoteState.INFO]: retry }) },
    }
  }
}
