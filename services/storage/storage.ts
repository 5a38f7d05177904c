import type { Store } from '../data/store'
import type { Claims, Tokens } from '../identity/tokens'
import { FileStore } from './file-store'

/** Where a signed address leads, and what may be done there. */
export interface StorageUse {
  /** The id of a file's record. */
  file: string
  method: 'GET' | 'PUT'
  /** One of its previews, by id. */
  preview?: string
  /** Of a content that is still to come. */
  type?: string
}

const LIFETIME = 3600

/** Keeps what was uploaded, and gives the addresses at which clients put and fetch it themselves. */
export class Storage {
  readonly files: FileStore

  constructor(
    folder: string,
    private readonly tokens: Tokens,
  ) {
    this.files = new FileStore(folder)
  }

  /**
   * Keeps nothing longer than its record: not what goes now, nor what went while nobody looked. Of
   * damaged data nobody knows that, and a photo can't be taken again.
   */
  follow(store: Store, isDamaged: boolean) {
    const isGone = (file: string) => store.read(`file-metadata/${file}`) === null
    if (!isDamaged) void this.files.removeAll(isGone)
    store.listen((changes) => {
      const gone = changes.flatMap(([path, value]) =>
        value === null ? (/^file-metadata\/([^/]+)$/.exec(path)?.[1] ?? []) : [],
      )
      if (gone.length > 0) void this.files.removeAll((file) => gone.includes(file))
    })
  }

  /** Works for an hour and for whoever knows it. */
  addressOf(origin: string, { file, ...use }: StorageUse) {
    const token = this.tokens.issue('storage', file, LIFETIME, { ...use })
    // In the query, which no log takes along.
    const url = `${origin}/storage?token=${token}`
    return { url, expires: Date.now() + LIFETIME * 1000 }
  }

  /** Names what a zip shall hold, and for whom. */
  zipReference(uid: string, request: object) {
    return this.tokens.issue('zip', uid, LIFETIME, { request })
  }

  zipOf(reference: string) {
    const claims = this.tokens.read('zip', reference)
    return claims && { uid: claims.sub, request: claims.request }
  }

  useOf(token: string): StorageUse | null {
    const claims = this.tokens.read('storage', token)
    return claims && toUse(claims)
  }
}

const text = (value: unknown) => (typeof value === 'string' ? value : undefined)

const toUse = ({ sub, method, preview, type }: Claims): StorageUse => ({
  file: sub,
  method: method === 'PUT' ? 'PUT' : 'GET',
  preview: text(preview),
  type: text(type),
})
