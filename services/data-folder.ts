import { randomBytes } from 'node:crypto'
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const KEY_SIZE = 32

/** The folder that holds all data, used by one server at a time. */
export class DataFolder {
  private readonly lock: string
  readonly signingKey: Buffer

  constructor(readonly path: string) {
    mkdirSync(path, { recursive: true, mode: 0o700 })
    this.lock = join(path, 'lock')
    this.claim()
    this.signingKey = this.readKey(join(path, 'signing.key'))
  }

  release() {
    rmSync(this.lock, { force: true })
  }

  private claim() {
    try {
      writeFileSync(this.lock, String(process.pid), { flag: 'wx' })
    } catch {
      const owner = Number(readFileSync(this.lock, 'utf8'))
      if (owner !== process.pid && isRunning(owner))
        throw new Error(
          `${this.path} is in use by process ${owner}. Stop it first; if it is another program, delete ${this.lock}.`,
        )
      writeFileSync(this.lock, String(process.pid))
    }
  }

  private readKey(file: string) {
    try {
      writeFileSync(file, randomBytes(KEY_SIZE), { flag: 'wx', mode: 0o600 })
    } catch {
      // Made at an earlier start.
    }
    return readFileSync(file)
  }
}

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0)
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}
