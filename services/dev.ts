/*
 * Serves the app through Vite's middlewares, with hot reloading on the services' own HTTP server.
 */
import { createServer } from 'vite'
import { runServices } from './run-services'

await runServices(async (http) => {
  const vite = await createServer({
    appType: 'spa',
    server: { middlewareMode: true, hmr: { server: http } },
  })
  return vite.middlewares
})
