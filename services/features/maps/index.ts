import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { type Feature, queryOf } from '../../model'
import { SAMPLE_ASSETS } from '../assets'

const LIBRARY = readFileSync(join(import.meta.dirname, 'library.js'), 'utf8')
const PLACES = SAMPLE_ASSETS.map(([, , name, lng, lat]) => ({ name, lat, lng }))

/** Stands for the maps service: it knows where the sample assets are, and nothing else. */
export const maps: Feature = {
  records: { 'api-key-chain/current-keys': { googleMaps: 'local' } },
  doors: {
    maps: (_context, request, response) => {
      const callback = queryOf(request).get('callback')
      // The text may name a function, and nothing more.
      const name = /^\w+$/.test(callback ?? '') ? callback : ''
      response.setHeader('Content-Type', 'text/javascript; charset=utf-8')
      response.end(`${LIBRARY}openMaps(${JSON.stringify(PLACES)}, ${JSON.stringify(name)})\n`)
    },
  },
}
