import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

const target = (process.env.ORLIN_BUILD_TARGET || 'WEB').toLowerCase()

export default defineConfig({
  envPrefix: 'ORLIN_',
  resolve: { alias: { '~': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { __BUILD_DATE__: JSON.stringify(new Date().toISOString()) },
  build: {
    outDir: `dist/${target}`,
    target: 'es2022',
    chunkSizeWarningLimit: 1500,
  },
  test: {
    environment: 'jsdom',
    include: ['{src,services}/**/*.test.{ts,tsx}'],
  },
})
