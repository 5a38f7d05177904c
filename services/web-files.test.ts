// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer, type TestServer } from './test-server'

let folder: string
let server: TestServer

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'orlin-web-'))
  mkdirSync(join(folder, 'app', 'assets'), { recursive: true })
  writeFileSync(join(folder, 'app', 'index.html'), 'first')
  writeFileSync(join(folder, 'app', 'assets', 'index-a1b2.js'), 'x'.repeat(5000))
  // This file and secret.json exist and have a known type, so a 404 for them can't come from a
  // missing file or an unknown ending.
  writeFileSync(join(folder, 'app', '.hidden.json'), '{}')
  writeFileSync(join(folder, 'secret.json'), '{}')
  server = await startTestServer({ webFolder: join(folder, 'app') })
})

afterAll(async () => {
  await server.stop()
  rmSync(folder, { recursive: true })
})

/** Without the client's own tidying of paths. */
const statusOf = (path: string) =>
  new Promise((resolve) => {
    // fetch would resolve both ../ and %2e%2e/ before sending; request sends the path as it
    // stands.
    request({ port: server.port, path }, ({ statusCode }) => resolve(statusCode)).end()
  })

test('a new build shows at the next load, and its files are kept for good', async () => {
  const index = () => fetch(server.url)
  expect((await index()).headers.get('cache-control')).toBe('no-cache')
  // Overwritten while the server runs, and with as many letters as before, so only the text can
  // show the change.
  writeFileSync(join(folder, 'app', 'index.html'), 'other')
  expect(await (await index()).text()).toBe('other')

  const script = await fetch(`${server.url}/assets/index-a1b2.js`, {
    headers: { 'Accept-Encoding': 'gzip, br' },
  })
  expect(script.headers.get('cache-control')).toContain('immutable')
  expect(script.headers.get('content-encoding')).toBe('br')
  // 5000 equal letters shrink to a few bytes. The header counts the encoded body, while text()
  // gives it decoded.
  expect(Number(script.headers.get('content-length'))).toBeLessThan(100)
  expect(await script.text()).toHaveLength(5000)
})

test('only the files of the app are served', async () => {
  // The last one passes the rules for names and fails only when it is read.
  const others = [
    '/../secret.json',
    '/%2e%2e/secret.json',
    '/..%2fsecret.json',
    '/.hidden.json',
    '/no.js',
  ]
  // The path stands on both sides so that a failed comparison names it.
  for (const path of others) expect([path, await statusOf(path)]).toEqual([path, 404])
})
