import {
  closeSync,
  existsSync,
  fsyncSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeFileSync,
  writeSync,
} from 'node:fs'
import { join } from 'node:path'
import type { Change, Tree } from './tree'
import { toValue } from './value'

const COMPACT_AT = 16 * 1024 * 1024

/**
 * Keeps the tree in a folder: a snapshot, and a line for each transaction since. Reading a line
 * twice does no harm, so a stop between the two steps of a new snapshot loses nothing.
 */
export class Journal {
  private readonly snapshot: string
  private readonly file: number
  private size = 0
  private compactAt = COMPACT_AT

  constructor(
    folder: string,
    private readonly tree: Tree,
  ) {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    this.snapshot = join(folder, 'tree.json')
    const log = join(folder, 'journal.log')
    if (existsSync(this.snapshot))
      tree.set('', toValue(JSON.parse(readFileSync(this.snapshot, 'utf8'))))
    if (existsSync(log)) this.size = this.replay(readFileSync(log))
    this.file = openSync(log, 'a', 0o600)
    // What stands after the last whole line is a write that was never answered.
    ftruncateSync(this.file, this.size)
    this.compactWhenDue()
  }

  /** Returns once the system has the line: from then on it survives the end of this process. */
  append(changes: Change[]) {
    const line = Buffer.from(`${JSON.stringify(changes)}\n`)
    try {
      for (let sent = 0; sent < line.length; ) sent += writeSync(this.file, line, sent)
    } catch (error) {
      ftruncateSync(this.file, this.size)
      throw error
    }
    this.size += line.length
    this.compactWhenDue()
  }

  close() {
    fsyncSync(this.file)
    closeSync(this.file)
  }

  private replay(log: Buffer) {
    const end = log.lastIndexOf('\n') + 1
    for (const [number, line] of log.subarray(0, end).toString('utf8').split('\n').entries()) {
      if (line === '') continue
      try {
        for (const [path, value] of JSON.parse(line) as Change[])
          this.tree.set(path, toValue(value))
      } catch (cause) {
        throw new Error(`The stored data is damaged: journal.log, line ${number + 1}.`, { cause })
      }
    }
    return end
  }

  private compactWhenDue() {
    if (this.size <= this.compactAt) return
    const next = `${this.snapshot}.next`
    try {
      writeFileSync(next, JSON.stringify(this.tree.get('')), { mode: 0o600, flush: true })
      renameSync(next, this.snapshot)
      ftruncateSync(this.file, 0)
      this.size = 0
      this.compactAt = COMPACT_AT
    } catch {
      // A full disk, most likely: all data is still in the log, so it only grows a while longer.
      this.compactAt = this.size * 2
    }
  }
}
