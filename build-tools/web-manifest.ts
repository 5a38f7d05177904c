import { loadEnv, type Plugin } from 'vite'

const FILE = 'manifest.json'

const icon = (density: string, size: number) => ({
  src: `res/icon/android/${density}.png`,
  sizes: `${size}x${size}`,
  type: 'image/png',
})

/** What a browser reads when someone puts the app on their home screen. */
const writeManifest = (senderId?: string) =>
  JSON.stringify({
    short_name: 'Orlin Projects',
    name: 'Orlin Projects',
    gcm_sender_id: senderId || undefined,
    icons: [icon('xhdpi', 96), icon('xxhdpi', 144), icon('xxxhdpi', 192)],
    start_url: '/index.html',
    display: 'standalone',
    orientation: 'portrait',
  })

/** Offers the manifest with the push service's sender number, which is a setting of the build. */
export const webManifest = (): Plugin => {
  let manifest = ''
  return {
    name: 'web-manifest',
    configResolved({ mode, envDir }) {
      const settings = loadEnv(mode, envDir || process.cwd(), 'ORLIN_')
      manifest = writeManifest(settings.ORLIN_GCM_SENDER_ID)
    },
    configureServer({ middlewares }) {
      middlewares.use(`/${FILE}`, (_request, response) => {
        response.setHeader('Content-Type', 'application/manifest+json')
        response.end(manifest)
      })
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: FILE, source: manifest })
    },
  }
}
