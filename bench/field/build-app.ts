import { join } from 'node:path'
import { build, type Plugin } from 'vite'

/** The name of the script that a phone's app loads before all else. */
const SCRIPTS = { WEB: 'hands.js', ANDROID: 'cordova.js' }

/** Builds a module of this folder into one script. */
const buildScript = (outDir: string, entry: string, fileName: string) =>
  build({
    logLevel: 'error',
    configFile: false,
    publicDir: false,
    define: { __BUILD_DATE__: '""' },
    resolve: { alias: { '~': join(import.meta.dirname, '../../src') } },
    build: {
      outDir,
      emptyOutDir: false,
      lib: {
        entry: join(import.meta.dirname, entry),
        formats: ['iife'],
        name: 'bench',
        fileName: () => fileName,
      },
    },
  })

/** Gives the app what hands need of its inside. */
const openApp: Plugin = {
  name: 'open-app',
  transform: (code, id) =>
    id.endsWith('/src/app/index.ts')
      ? `${code}\nimport ${JSON.stringify(join(import.meta.dirname, 'in-app.ts'))}`
      : null,
}

async function buildFor(target: string, outDir: string) {
  const { ORLIN_BUILD_TARGET: former } = process.env
  process.env.ORLIN_BUILD_TARGET = target
  await build({ logLevel: 'error', plugins: [openApp], build: { outDir, emptyOutDir: true } })
  if (former === undefined) delete process.env.ORLIN_BUILD_TARGET
  else process.env.ORLIN_BUILD_TARGET = former
}

/** Puts the app into a folder, for a phone with the plugins of one; `hands.ts` is to be had for both. */
export async function buildApp(target: keyof typeof SCRIPTS, outDir: string) {
  await buildFor(target, outDir)
  await buildScript(outDir, target === 'WEB' ? 'hands.ts' : 'phone-page.ts', SCRIPTS[target])
}
