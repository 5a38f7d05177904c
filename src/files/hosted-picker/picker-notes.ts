import type angular from 'angular'
import { Subject } from 'rxjs'
import { type Services, withServices } from '~/platform/services'
import type { PickedItem } from './picker-sdk'

interface PickerNote {
  item: PickedItem
  /** In percent. */
  progress: number
  progressSubject: Subject<number>
  /** Ends the note: with the new file's id, or with what went wrong. */
  deferred: angular.IDeferred<string>
}

/** One note for each file on its way through the picking service. */
export class FileStackNotificationsService {
  readonly items: PickerNote[] = []

  constructor(private readonly services: Pick<Services, '$q' | 'NotificationService'>) {}

  /** Gives the note that the item has already, or a new one. */
  createNotification(item: PickedItem, { filename }: { filename?: string } = {}) {
    const known = this.items.find((note) => note.item.url === item.url)
    if (known) return known
    const { $q, NotificationService } = this.services
    const deferred = $q.defer<string>()
    const note: PickerNote = { item, progress: 0, progressSubject: new Subject(), deferred }
    this.items.push(note)
    NotificationService.addNotification({
      name: `Uploading ${filename ?? item.filename ?? 'file'}`,
      removal: NotificationService.REMOVAL.NEVER,
      progress: note.progressSubject,
      promise: deferred.promise,
    })
    const forget = () => void this.items.splice(this.items.indexOf(note), 1)
    deferred.promise.then(forget, forget)
    return note
  }

  /** What was being followed and is not among the picked items. */
  getCancelledBlobs(items: readonly PickedItem[]) {
    const picked = new Set(items.map(({ url }) => url))
    return this.items.map(({ item }) => item).filter(({ url }) => !picked.has(url))
  }
}

export const buildFileStackNotificationsService = withServices(
  ['$q', 'NotificationService'],
  (services) => new FileStackNotificationsService(services),
)

declare module '~/platform/services' {
  interface Services {
    FileStackNotificationsService: FileStackNotificationsService
  }
}
