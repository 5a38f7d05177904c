import { finalize, type Observable, of, tap } from 'rxjs'
import { type FileData, readAsDataURL } from '~/core-utilities/streams/read-as-data-url'
import type { FileUrlCache } from '~/files/domain/file-url-cache'
import { readBytes } from '~/platform/phone-bridge'

/** The files themselves, in memory only, and the addresses that show them. */
export class UploadFiles {
  private readonly files = new Map<number, File>()
  private readonly reads = new Map<number, Observable<FileData>>()

  constructor(private readonly urls: FileUrlCache) {}

  get(key: number) {
    return this.files.get(key)
  }

  set(key: number, file: File) {
    this.files.set(key, file)
  }

  delete(key: number) {
    this.files.delete(key)
  }

  /** A member may have changed or deleted it since it was chosen. */
  async isReadable(key: number) {
    const start = this.files.get(key)?.slice(0, 1)
    return (
      start !== undefined &&
      readBytes(start as File).then(
        () => true,
        () => false,
      )
    )
  }

  /** The file with a data URL, read once for all; null when it is not in memory. */
  read$(key: number): Observable<FileData | null> {
    const file = this.files.get(key)
    const running = this.reads.get(key)
    if (running || !file) return running ?? of(null)
    const { name, type, size } = file
    const url = this.urls.get(key)?.url
    if (url) return of({ name, type, size, url, progress: null })
    const reading = readAsDataURL(file).pipe(
      tap((data) => {
        if (data.url && this.files.has(key)) this.urls.put(key, { url: data.url })
      }),
      finalize(() => this.reads.delete(key)),
    )
    this.reads.set(key, reading)
    return reading
  }

  /** The stored file shows at once on this device. What lies on the phone's disk goes away now. */
  handOver(key: number, fileId: string) {
    const entry = this.urls.get(key)
    this.urls.remove(key)
    if (entry?.url?.startsWith('data:')) this.urls.put(fileId, entry)
  }
}
