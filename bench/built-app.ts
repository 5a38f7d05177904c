import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { startTestServer, type TestServer, type TestServerOptions } from '../services/test-server'

/** Serves the built app, with the sample company where it is asked for, while something is measured. */
export async function withApp<Result>(
  measure: (server: TestServer) => Promise<Result>,
  options: Pick<TestServerOptions, 'hasSampleData' | 'dataFolder'> = {},
) {
  const webFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  await build({ logLevel: 'error', build: { outDir: webFolder, emptyOutDir: true } })
  const server = await startTestServer({ webFolder, ...options })
  try {
    return await measure(server)
  } finally {
    await server.stop()
    await rm(webFolder, { recursive: true })
  }
}
