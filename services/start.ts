/*
 * Serves the built web app together with the services, and exits with code 1 if there is no build.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { runServices } from './run-services'
import { serveFiles } from './web-files'

const build = join(import.meta.dirname, '../dist/web')
if (!existsSync(build)) {
  console.error('There is no built app yet: run "npm run build" first.')
  process.exit(1)
}
await runServices(() => serveFiles(build))
