/*
 * Answers requests with files from one folder, or with 404. The path becomes a name, its ending
 * gives the type, and type and request decide on compression; only then is the file read. What
 * lies under assets is kept in memory in its encoded form after the first successful read, while
 * other files are read from disk at every request.
 */
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join } from 'node:path'
import { decodePath, splitUrl } from './rest/call'
import { chooseEncoding, encode } from './rest/encode'

/**
 * Also the list of what may be served: a file with another ending gets a 404.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
}
const SHRINKS = /^(text|application)\/|svg/
const HASHED_FOLDER = 'assets'

/**
 * Tests parts that are already decoded, so a slash that came encoded is caught too; .. fails for
 * its leading dot.
 */
const isPlainName = (part: string) => !part.startsWith('.') && !/[/\\]/.test(part)

/**
 * Serves a built app. The index is asked for anew each time, so that a new version arrives at the
 * next load; files with a hash in their names never change.
 */
export function serveFiles(folder: string) {
  // Holds promises instead of buffers, so that requests arriving together share one read.
  const hashed = new Map<string, Promise<Buffer>>()

  return async (request: IncomingMessage, response: ServerResponse) => {
    const parts = decodePath(splitUrl(request.url).path)
    const name = parts.join('/') || 'index.html'
    const type = TYPES[extname(name)]
    const isHashed = parts[0] === HASHED_FOLDER
    const encoding = type && SHRINKS.test(type) ? chooseEncoding(request) : undefined

    const load = async () => {
      const data = await readFile(join(folder, ...name.split('/')))
      return encoding ? encode(data, encoding) : data
    }
    const remembered = () => {
      const key = `${name} ${encoding}`
      const data = hashed.get(key) ?? load()
      hashed.set(key, data)
      // A failed read is forgotten, so a file that appears later is still found.
      data.catch(() => hashed.delete(key))
      return data
    }

    const isFile = type !== undefined && parts.every(isPlainName)
    const data = isFile && (await (isHashed ? remembered() : load()).catch(() => null))
    // An empty file is still a Buffer, which is truthy, and so is served with 200.
    if (!data) {
      response.writeHead(404, { 'Content-Type': 'text/plain' }).end('There is no such page.')
      return
    }
    response.writeHead(200, {
      'Content-Type': type,
      'Content-Length': data.length,
      'Cache-Control': isHashed ? 'public, max-age=31536000, immutable' : 'no-cache',
      Vary: 'Accept-Encoding',
      ...(encoding && { 'Content-Encoding': encoding }),
    })
    response.end(request.method === 'HEAD' ? undefined : data)
  }
}
