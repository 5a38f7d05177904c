import { randomBytes } from 'node:crypto'
import { createWriteStream, mkdirSync, readdirSync, rmSync } from 'node:fs'
import { readdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'

/** Files on disk. A name is one that the server gave, and never what a client calls its file. */
export class FileStore {
  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    // What was being written when the server last ended.
    for (const name of readdirSync(folder).filter((name) => name.endsWith('.part')))
      rmSync(this.pathOf(name))
  }

  pathOf(name: string) {
    return join(this.folder, name)
  }

  /** In bytes; null without such a file. */
  async sizeOf(name: string) {
    const found = await stat(this.pathOf(name)).catch(() => null)
    return found?.size ?? null
  }

  /** A file stands here whole or not at all, whatever is cut off on the way. */
  async keep(name: string, content: AsyncIterable<Uint8Array> | Iterable<Uint8Array>) {
    const draft = this.pathOf(`${name}.${randomBytes(6).toString('hex')}.part`)
    try {
      await pipeline(Readable.from(content), createWriteStream(draft, { flush: true }))
      await rename(draft, this.pathOf(name))
    } catch (error) {
      await rm(draft, { force: true })
      throw error
    }
  }

  /** With its previews; nobody waits for it, so a failure is only printed. */
  async removeAll(isGone: (file: string) => boolean) {
    try {
      const names = await readdir(this.folder)
      const isOf = (name: string) => isGone(name.replace(/(-(tb|pv)\d+\.jpg)?$/, ''))
      for (const name of names.filter(isOf)) await rm(this.pathOf(name), { force: true })
    } catch (error) {
      console.error('Files without records could not be removed:', error)
    }
  }
}
