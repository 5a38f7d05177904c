/*
 * Downloads files into the phone's folder and keeps a note up to date for each. The public method
 * checks the address and wraps the inner async function in $q, so callers get promises that settle
 * within a digest. The inner one adds the note first, then starts the storing, which reports the
 * final name before any content is moved. Retry goes through the public method again and so begins
 * a new note.
 */
import { type Note, NoteState } from '~/app/notifications/note'
import type {
  DownloadOptions,
  DownloadService,
} from '~/core-utilities/file-dialog/download-service'
import { isFileAddress, withoutQuery } from '~/core-utilities/file-dialog/file-address'
import { getExtension, toFileName } from '~/core-utilities/file-names'
import { phoneBridge } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { getDownloadRoot } from './download-folder'
import { storeDownload } from './store-download'

/** Null where no app of the phone could open such a file. */
async function findMimeType(filename: string) {
  // The table of types is loaded with the first download and not with the app.
  const { default: types } = await import('mime')
  const extension = getExtension(filename)
  return extension ? types.getType(extension) : null
}

/**
 * Gives back a function, so that the same code serves the note's button and the automatic opening.
 */
const makeOpenFileAction = (fileURL: string, mimeType: string) => async () => {
  if (!phoneBridge.fileOpener) throw new Error('The phone opens no files')
  await phoneBridge.fileOpener.open(fileURL, mimeType)
}

/** Puts files into the phone's folder of downloads. A note for each follows it there. */
export const buildPhoneDownloadService = injectable(
  ['$q', 'NotificationService'],
  ($q, notes): DownloadService => {
    const change = (id: number, changes: Partial<Note>) => {
      // The user may have removed it.
      if (notes.notificationExists(id)) notes.updateNotification(id, changes)
    }

    async function promptDownload(url: string, name: string, options: DownloadOptions = {}) {
      const root = getDownloadRoot()
      // This ends before a note is added, and the caller gets null, just as after a success.
      if (root === null) {
        console.warn('Unsupported device')
        return null
      }
      const filename = toFileName(name)
      const mimeType = await findMimeType(filename)
      // "plan.pdf" has a known type and gets a toast on completion. With autoOpen, or without a
      // known type, there is nothing to offer.
      const offersOpening = Boolean(mimeType) && !options.autoOpen
      const actions: Note['actions'] = {
        [NoteState.ERROR]: {
          label: 'Retry',
          className: 'button button-small button-assertive',
          handler: () => service.promptDownload(url, name, options),
        },
      }
      const noteId = notes.addNotification({
        name: `Downloading ${filename}`,
        completeName: `Downloaded ${filename} successfully`,
        removal: notes.REMOVAL.NEVER,
        audio: { [NoteState.ERROR]: true },
        toasts: { [NoteState.ERROR]: true, [NoteState.COMPLETE]: offersOpening },
        actions,
      })
      // The callback runs once a free name is found and before the transfer. A second "plan.pdf"
      // may become "plan (1).pdf", so the text and the address to open have to come from here and
      // not from the requested name.
      const downloaded = storeDownload(url, root, filename, (freeName, fileURL) => {
        const completeName = `Downloaded ${freeName} successfully`
        if (!mimeType || options.autoOpen) return change(noteId, { completeName })
        const open = {
          label: 'Open',
          className: 'button button-small button-balanced',
          handler: makeOpenFileAction(fileURL, mimeType),
        }
        // Spreading the earlier actions keeps Retry beside Open, should the transfer still fail.
        change(noteId, { completeName, actions: { ...actions, [NoteState.COMPLETE]: open } })
      })
      // The note follows the storing alone, so a file that is stored but can't be opened still
      // counts as downloaded.
      notes.updateNotificationPromise(noteId, downloaded)
      try {
        const fileURL = await downloaded
        // A failed opening is caught here, or the outer catch would report a stored file as not
        // stored and reject.
        if (mimeType && options.autoOpen)
          await makeOpenFileAction(fileURL, mimeType)().catch((error) =>
            console.warn(`${filename} could not be opened`, error),
          )
      } catch (error) {
        const { code } = error as { code?: unknown }
        // The query of an address may carry a signature, so it is cut off. Of the error only the
        // code is logged, where there is one.
        console.warn(`${withoutQuery(url)} could not be stored as ${filename}`, code ?? error)
        throw error
      }
      return null
    }

    const service: DownloadService = {
      promptDownload(url, name, options) {
        // No address means nothing to do and gives null. One of the wrong kind, such as
        // "javascript:", is rejected before a note appears.
        if (!url) return $q.resolve(null)
        if (!isFileAddress(url)) return $q.reject(new Error('This address leads to no file.'))
        return $q.resolve(promptDownload(url, name ?? '', options))
      },
      // The blob's address must stay valid while its content is being fetched, so it is revoked
      // after the success and not right after the call. The caller gets no promise: the note shows
      // the outcome.
      downloadBlob(blob, filename) {
        const address = URL.createObjectURL(blob)
        service.promptDownload(address, filename).then(
          () => URL.revokeObjectURL(address),
          () => {
            // Its note tells of a failure, and may try it again.
          },
        )
      },
      downloadAsTextFile: (text, filename) =>
        service.downloadBlob(new Blob([text], { type: 'text/plain' }), filename),
    }
    return service
  },
)
