import { fileURLToPath } from 'node:url'
import { type Plugin, runnerImport } from 'vite'

const FILE = 'i18n/messages_en.json'
const source = fileURLToPath(new URL('../src/i18n/en/index.ts', import.meta.url))

async function readMessages() {
  const { module } = await runnerImport<typeof import('../src/i18n/en')>(source)
  return JSON.stringify(module.english)
}

/** Offers the built-in texts as a file too, in the form that the file of any other language has. */
export const englishFile = (): Plugin => ({
  name: 'english-file',
  configureServer({ middlewares }) {
    middlewares.use(`/${FILE}`, (_request, response, next) => {
      readMessages().then((messages) => {
        response.setHeader('Content-Type', 'application/json')
        response.end(messages)
      }, next)
    })
  },
  async generateBundle() {
    this.emitFile({ type: 'asset', fileName: FILE, source: await readMessages() })
  },
})
