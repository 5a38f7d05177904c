import { createHash, randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, realpathSync, rmSync, writeFileSync } from 'node:fs'
import { connect, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const KEY_SIZE = 32

/** Opens the folder that holds all data, for one server at a time. */
export async function openDataFolder(path: string) {
  mkdirSync(path, { recursive: true, mode: 0o700 })
  const claim = await claimFolder(path)
  return { path, signingKey: readKey(join(path, 'signing.key')), release: () => claim.close() }
}

/** A socket that answers says that the folder is in use. It falls silent with its process. */
async function claimFolder(folder: string) {
  const name = createHash('sha1').update(realpathSync(folder)).digest('hex')
  const path = join(tmpdir(), `orlin-${name}.lock`)
  const claim = createServer((socket) => socket.end())
  try {
    await listen(claim, path)
  } catch {
    if (await answers(path)) throw new Error(`${folder} is in use by another server.`)
    rmSync(path, { force: true })
    await listen(claim, path)
  }
  return claim.unref()
}

const listen = (server: Server, path: string) =>
  new Promise<void>((resolve, reject) => server.once('error', reject).listen(path, resolve))

const answers = (path: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(path)
    socket.once('error', () => resolve(false))
    socket.once('connect', () => {
      socket.destroy()
      resolve(true)
    })
  })

/** With an empty key, as a power cut at the first start leaves it, anybody could sign tokens. */
function readKey(file: string) {
  const stored = existsSync(file) ? readFileSync(file) : null
  if (stored?.length === KEY_SIZE) return stored
  const key = randomBytes(KEY_SIZE)
  writeFileSync(file, key, { mode: 0o600, flush: true })
  return key
}
