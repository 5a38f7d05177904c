/*
 * Runs a whole trial in the field: it builds the app for the web and for Android, starts one test
 * server with sample data, and lets `FieldWork` put a phone through the listed kinds of work. The
 * faults that come back are printed one by one, and one or more of them make the exit code 1.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startTestServer } from '../../services/test-server'
import { buildApp } from './build-app'
import { FieldWork } from './field-work'
import { buildFormWork } from './forms'
import { buildHandInWork } from './hand-ins'
import { buildMessageWork } from './messages'
import { Phone } from './phone'
import { buildPhotoWork } from './photos'
import { buildStatusWork } from './statuses'
import { buildTagWork } from './tags'
import { buildTimeWork } from './times'

const [webFolder, dataFolder] = (await Promise.all(
  ['web', 'data'].map((name) => mkdtemp(join(tmpdir(), `orlin-field-${name}-`))),
)) as [string, string]
await buildApp('WEB', webFolder)
// Lies within the web folder, so the one server gives out both builds, this one under `/phone/`.
await buildApp('ANDROID', join(webFolder, 'phone'))
const server = await startTestServer({ webFolder, dataFolder, hasSampleData: true })
const phone = new Phone()
const photos = buildPhotoWork(server, dataFolder, phone)
const works = [
  photos.work,
  buildHandInWork(server, photos),
  buildStatusWork(server),
  buildTagWork(server),
  buildMessageWork(server),
  buildTimeWork(server),
  await buildFormWork(server),
]

try {
  const work = new FieldWork(server, phone, works)
  const faults = await work.run(`${server.url}/phone/index.html`, server.url)
  for (const fault of faults) console.error(fault)
  console.log(`${faults.length} faults`)
  process.exitCode = faults.length ? 1 : 0
} finally {
  // The folders go last, since the server was started on them.
  await phone.throwAway()
  await server.stop()
  await Promise.all([webFolder, dataFolder].map((folder) => rm(folder, { recursive: true })))
}
