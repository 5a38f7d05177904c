import {
  appendFileSync,
  closeSync,
  existsSync,
  fsyncSync,
  ftruncateSync,
  mkdirSync,
  openSync,
  renameSync,
  rmSync,
  statSync,
  writeSync,
} from 'node:fs'
import { basename, join } from 'node:path'
import { readLines } from './lines'
import { restoreAll, restoreChanges } from './restore'
import { LAST_LINE, writeSnapshot } from './snapshot'
import type { Change, Tree } from './tree'

const COMPACT_AT = 16 * 1024 * 1024

/**
 * Keeps the tree in a folder: a snapshot, and a log with a line for each transaction since. Reading a
 * line twice does no harm, so a stop between the two steps of a new snapshot loses nothing. What can't
 * be read is set aside, and never ends or empties the rest.
 */
export class Journal {
  private readonly snapshot: string
  /** Takes what can't be read, in the form of the log's lines. */
  private readonly damaged: string
  private isDamaged = false
  private readonly file: number
  private size = 0
  private compactAt = COMPACT_AT

  constructor(
    folder: string,
    private readonly tree: Tree,
  ) {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    this.snapshot = join(folder, 'tree.json')
    this.damaged = join(folder, 'damaged.log')
    const log = join(folder, 'journal.log')
    if (existsSync(this.snapshot)) this.load()
    if (existsSync(log)) this.size = this.replay(log).end
    this.file = openSync(log, 'a', 0o600)
    // What stands after the last whole line is a write that was never answered.
    ftruncateSync(this.file, this.size)
    // A new snapshot is without the damage, which is told once.
    if (this.isDamaged) this.compact()
    else this.compactWhenDue()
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

  /** Whether anything was ever set aside, and waits there for somebody to mend it. */
  hasDamage() {
    return existsSync(this.damaged)
  }

  close() {
    fsyncSync(this.file)
    closeSync(this.file)
  }

  private load() {
    try {
      const [first] = readLines(this.snapshot)
      // Older ones are a single record.
      if (first?.text.startsWith('{'))
        this.tree.set(
          '',
          restoreAll(first.text, (path, item) =>
            this.setAside(`"${path}" in tree.json`, JSON.stringify([[path, item]])),
          ),
        )
      else if (this.replay(this.snapshot).last !== LAST_LINE) throw new Error('Its end is missing.')
    } catch (cause) {
      throw new Error(`The stored data can't be read: ${this.snapshot} is damaged.`, { cause })
    }
  }

  /** Up to the last whole line. */
  private replay(path: string) {
    let [count, end, last] = [0, 0, '']
    for (const line of readLines(path)) {
      if (line.end === null) break
      count++
      end = line.end
      last = line.text
      if (last === '') continue
      try {
        for (const change of restoreChanges(last)) this.tree.set(...change)
      } catch {
        this.setAside(`${basename(path)}, line ${count},`, last)
      }
    }
    return { end, last }
  }

  private setAside(place: string, line: string) {
    appendFileSync(this.damaged, `${line}\n`, { mode: 0o600, flush: true })
    console.error(`The stored data is damaged: ${place} was set aside in ${this.damaged}.`)
    this.isDamaged = true
  }

  private compactWhenDue() {
    if (this.size > this.compactAt) this.compact()
  }

  private compact() {
    const next = `${this.snapshot}.next`
    try {
      writeSnapshot(next, this.tree)
      renameSync(next, this.snapshot)
      ftruncateSync(this.file, 0)
      this.size = 0
      // To write much data anew after each small change would take longer than to read a long log.
      this.compactAt = Math.max(COMPACT_AT, statSync(this.snapshot).size)
    } catch (error) {
      // All data is still in the log, so it only grows a while longer.
      console.error('The log could not be folded into a new snapshot:', error)
      rmSync(next, { force: true })
      this.compactAt = this.size * 2
    }
  }
}
