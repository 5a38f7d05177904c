import { fileURLToPath } from 'node:url'
import { defaultClientConditions, loadEnv } from 'vite'
import { defineConfig } from 'vitest/config'
import { calmSheets } from './build-tools/calm-sheets.ts'
import { codeLoader } from './build-tools/code-loader.ts'
import { englishFile } from './build-tools/english-file.ts'
import { hostPage } from './build-tools/host-page.ts'
import { webManifest } from './build-tools/web-manifest.ts'

/** What names a setting of the build, in the environment or in ".env". */
const SETTINGS = ['ORLIN_', 'MAX_VIDEO_PARTICIPANTS']

export default defineConfig(({ mode }) => {
  const target = loadEnv(mode, import.meta.dirname, SETTINGS).ORLIN_BUILD_TARGET || 'WEB'
  return {
    // A phone build is opened from the device's own files.
    base: target === 'WEB' ? '/' : './',
    envPrefix: SETTINGS,
    resolve: {
      alias: { '~': fileURLToPath(new URL('./src', import.meta.url)) },
      // Some packages bring a larger form for old browsers, too. Tests also run the server.
      conditions: mode === 'test' ? undefined : ['es2015', ...defaultClientConditions],
    },
    define: { __BUILD_DATE__: JSON.stringify(new Date().toISOString()) },
    plugins: [calmSheets(), codeLoader(target), hostPage(target), englishFile(), webManifest()],
    worker: {
      rolldownOptions: {
        output: {
          // A service worker serves only what lies beside it and below.
          entryFileNames: ({ name }) =>
            name === 'push-worker' ? '[hash].serviceworker.js' : 'assets/[name]-[hash].js',
        },
      },
    },
    server: { headers: { 'Service-Worker-Allowed': '/' } },
    build: {
      outDir: `dist/${target.toLowerCase()}`,
      target: 'es2022',
      chunkSizeWarningLimit: 1500,
      rolldownOptions: {
        // The kit's front door brings nothing but what is taken from it.
        treeshake: {
          moduleSideEffects: [{ test: /@ionic\/core\/components\/index\.js$/, sideEffects: false }],
        },
        // Some packages mark their modules for a server that draws components; there is none here.
        onLog: (level, log, report) => log.code === 'MODULE_LEVEL_DIRECTIVE' || report(level, log),
      },
    },
    test: {
      environment: 'jsdom',
      // Some tests wait for a server, on machines that do much else.
      testTimeout: 60_000,
      hookTimeout: 60_000,
      expect: { poll: { timeout: 30_000 } },
      // What a test logs tells something only when the test fails.
      silent: 'passed-only',
      reporters: 'minimal',
      setupFiles: './build-tools/test-page.ts',
      include: ['{src,services}/**/*.test.{ts,tsx}'],
    },
  }
})
