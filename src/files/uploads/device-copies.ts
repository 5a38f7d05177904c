import { deleteStoredFile, toStoredAddress, toStoredPath } from '~/core-utilities/device-services'
import { type AuthCacheService, keepThroughWipes } from '~/core-utilities/storage'

const KEY = 'upload-copies'

keepThroughWipes(KEY)

/**
 * The app's own copies of photos that are not sent yet. The list of them outlives the uploads: what a
 * killed app or a logout has left behind is deleted at the next start.
 */
export class DeviceCopies {
  private readonly paths = new Set<string>()

  constructor(private readonly cache: AuthCacheService) {}

  add(address: string) {
    this.paths.add(toStoredPath(address))
    this.store()
  }

  async delete(address: string) {
    await deleteStoredFile(address)
    this.paths.delete(toStoredPath(address))
    this.store()
  }

  /** Deletes all but the copies that are still needed. */
  async sweep(findNeeded: () => readonly string[]) {
    const { local, indexed } = this.cache.getCopies<string[]>(KEY)
    const listed = [...(local ?? []), ...((await indexed.catch(() => null)) ?? [])].map(
      toStoredPath,
    )
    // From here on in one go: a photo that is taken meanwhile must not get in between.
    const needed = new Set(findNeeded().map(toStoredPath))
    for (const path of [...needed, ...listed]) this.paths.add(path)
    const left = [...this.paths].filter((path) => !needed.has(path))
    await Promise.allSettled(left.map((path) => this.delete(toStoredAddress(path))))
  }

  private store() {
    // A list that could not be written is written again with the next change.
    this.cache.setItem(KEY, [...this.paths]).catch(() => {})
  }
}
