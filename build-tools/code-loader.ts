import type { Plugin } from 'vite'

/** The bundler's module through which every `import()` of a built app goes. */
const LOADER = /^\0vite\/preload-helper\.js$/

/** Has the web app load its code by a loader of its own. On a phone all code lies on the device. */
export const codeLoader = (target: string): Plugin => {
  const scripts = new Set<string>()
  return {
    name: 'code-loader',
    enforce: 'pre',
    apply: (_config, { command }) => command === 'build' && target === 'WEB',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // By itself the bundler names no script that needs no other file.
          resolveDependencies: (file, needed) =>
            needed.length || !scripts.has(file) ? needed : [file],
        },
      },
    }),
    load: {
      filter: { id: LOADER },
      handler: () => "export { loadCode as __vitePreload } from '~/platform/load-code'",
    },
    generateBundle(_options, files) {
      for (const file of Object.values(files))
        if (file.type === 'chunk' && !file.moduleIds.every((id) => id.endsWith('.css')))
          scripts.add(file.fileName)
    },
  }
}
