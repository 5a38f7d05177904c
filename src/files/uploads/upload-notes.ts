import { type NewNote, type Note, NoteState } from '~/app/notifications/note'
import { isPhoneBuild } from '~/core-utilities/build-target'
import type { UploadAttempt } from '~/files/gateway/gateway-service'
import type { Services } from '~/platform/services'
import type { PendingUploadRecord } from './pending-upload'

const STARTS: Partial<Record<NoteState, string>> = {
  [NoteState.ERROR]: 'Failed to upload',
  [NoteState.COMPLETE]: 'Uploaded',
}

type NamedUpload = Pick<PendingUploadRecord, 'filename' | 'name'>

const nameNote = (state: NoteState, { filename, name }: NamedUpload) =>
  `${STARTS[state] ?? 'Uploading'} ${filename ?? name ?? 'file'}`

/** The notes by which members follow their uploads, one for each. */
export class UploadNotes {
  /** Also of uploads that have failed, until their next attempt. */
  private readonly ids = new Map<number, number>()

  constructor(
    private readonly notifications: Services['NotificationService'],
    /** Gives what tries an upload again; a promise that rejects means that it did not begin. */
    private readonly buildRetry: (key: number) => () => PromiseLike<unknown> | undefined,
  ) {}

  add(key: number, record: NamedUpload) {
    const former = this.ids.get(key)
    if (former !== undefined) this.notifications.removeNotification(former)
    const id = this.notifications.addNotification(this.build(key, record))
    this.ids.set(key, id)
    return id
  }

  /** The file is lost: nothing can be tried again. */
  reportLoss(key: number, record: NamedUpload) {
    const { actions: _retry, getNameFromState: _getName, ...note } = this.build(key, record)
    const name = nameNote(NoteState.ERROR, record)
    this.ids.set(key, this.notifications.reportError({ ...note, name }))
  }

  exists(id: number | undefined): id is number {
    return id !== undefined && this.notifications.notificationExists(id)
  }

  /** Has the note tell of this work, from the transfer to the file's place. */
  follow(id: number, work: Promise<unknown>, progress?: UploadAttempt['uploadProgress']) {
    this.notifications.updateNotificationPromise(id, work)
    progress?.then((report$) => {
      if (this.exists(id)) this.notifications.updateNotificationProgress(id, report$)
    })
  }

  /** Has the note say why, once its work has failed. */
  explain(id: number | undefined, errorMessage: string) {
    if (this.exists(id)) this.notifications.updateNotification(id, { errorMessage })
  }

  private build(key: number, record: NamedUpload): NewNote {
    const getName = (state: NoteState) => nameNote(state, record)
    const retry = this.buildRetry(key)
    const note: NewNote = {
      name: getName(NoteState.INDEFINITE),
      getNameFromState: (_previous: Note, next: Note) => getName(next.__noteState),
      removal: this.notifications.REMOVAL.NEVER,
      audio: { [NoteState.COMPLETE]: true, [NoteState.ERROR]: true },
      toasts: { [NoteState.COMPLETE]: isPhoneBuild(), [NoteState.ERROR]: true },
      actions: {
        [NoteState.ERROR]: {
          className: 'button button-small button-assertive',
          label: 'Retry',
          handler: () => {
            retry()?.then(undefined, () => {
              if (this.exists(this.ids.get(key))) return
              const name = getName(NoteState.ERROR)
              this.ids.set(key, this.notifications.reportError({ ...note, name }))
            })
          },
        },
      },
    }
    return note
  }
}
