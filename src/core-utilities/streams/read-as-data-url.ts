import { Observable, shareReplay } from 'rxjs'

export interface FileData {
  name: string
  type: string
  size: number
  /** Null until the file is read. */
  url: string | null
  /** 0 to 100, or null when it cannot be told. */
  progress: number | null
}

/** Reads a file once for all subscribers; when none is left, the reading is aborted. */
export const readAsDataURL = (file: File, { useProgress = false } = {}) =>
  new Observable<FileData>((subscriber) => {
    const { name, type, size } = file
    const unread: FileData = { name, type, size, url: null, progress: null }
    const reader = new FileReader()
    reader.onerror = (event) => subscriber.error(event)
    reader.onload = () => {
      subscriber.next({ ...unread, url: reader.result as string })
      subscriber.complete()
    }
    if (useProgress)
      reader.onprogress = ({ lengthComputable, loaded, total }) =>
        subscriber.next({
          ...unread,
          progress: lengthComputable && total ? (100 * loaded) / total : null,
        })
    reader.readAsDataURL(file)
    return () => reader.abort()
  }).pipe(shareReplay({ bufferSize: 1, refCount: true }))
