import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { startTestServer, type TestServer, type TestServerOptions } from '../services/test-server'

interface AppOptions extends Pick<TestServerOptions, 'hasSampleData' | 'dataFolder' | 'features'> {
  /** A folder beside this file with a page of its own, in place of the app's. */
  page?: string
}

/** Serves the built app, with the sample company where it is asked for, while something is measured. */
export async function withApp<Result>(
  measure: (server: TestServer) => Promise<Result>,
  { page, ...options }: AppOptions = {},
) {
  const webFolder = await mkdtemp(join(tmpdir(), 'orlin-bench-'))
  await build({
    ...(page && {
      root: join(import.meta.dirname, page),
      configFile: join(import.meta.dirname, '../vite.config.ts'),
    }),
    logLevel: 'error',
    build: { outDir: webFolder, emptyOutDir: true },
  })
  const server = await startTestServer({ webFolder, ...options })
  try {
    return await measure(server)
  } finally {
    await server.stop()
    await rm(webFolder, { recursive: true })
  }
}
