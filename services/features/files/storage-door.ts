import { createReadStream } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import {
  type Branch,
  type Context,
  type Door,
  isBranch,
  notFound,
  queryOf,
  ServiceError,
} from '../../model'
import { drawPreview, type Preview, type PreviewKind } from '../../storage/previews'
import type { StorageUse } from '../../storage/storage'
import { drawOnce, ensureContent } from './content'
import { toFileName } from './zip-contents'

/** What a browser may show by itself; all else, such as pages and drawings with scripts, it saves. */
const SHOWN = /^(image\/(?!svg)|audio\/|video\/|text\/plain|application\/pdf)/i
/** Of several types in one text, browsers would choose the last. */
const FIRST_TYPE = /^[\w.+-]+\/[\w.+-]+(;[ -+\--~]*)?/
const UNKNOWN = 'application/octet-stream'
/** Without a word on its letters, browsers would read a text by those of their own country. */
const BARE_TEXT = /^text\/plain$/i
const PDF = 'application/pdf'
/** Files come from this site's own address: whatever is in them, it never acts as a page of it. */
const LOCKED_UP =
  "sandbox; default-src 'none'; img-src 'self'; media-src 'self'; style-src 'unsafe-inline'"

function typeOf({ mimeType }: Branch) {
  const type = FIRST_TYPE.exec(String(mimeType))?.[0] ?? UNKNOWN
  return BARE_TEXT.test(type) ? `${type};charset=utf-8` : type
}

const refused = (message: string) => new ServiceError(403, message)

/** Previews are drawn when somebody first looks at them. */
async function previewOf(context: Context, id: string, file: Branch, preview: string) {
  const { files } = context.storage
  const kind: PreviewKind = preview.startsWith('tb') ? 'tb' : 'pv'
  const all = file[kind]
  const entry = isBranch(all) ? all[preview] : undefined
  if (!isBranch(entry)) throw notFound('There is no such preview.')
  const name = `${id}-${preview}.jpg`
  if ((await files.sizeOf(name)) === null)
    await drawOnce(files.pathOf(name), async () => {
      await ensureContent(context, id, file)
      const size: Preview = { w: Number(entry.w), h: Number(entry.h), name }
      await files.keep(name, [await drawPreview(files.pathOf(id), kind, size)])
    })
  return { name, type: 'image/jpeg' }
}

/** The part that a player asks for when somebody jumps ahead. */
function readRange(range: string | undefined, size: number) {
  const [, from = '', to = ''] = range?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (from === '' && to === '') return null
  const start = from === '' ? size - Number(to) : Number(from)
  const end = from === '' || to === '' ? size - 1 : Math.min(Number(to), size - 1)
  return start >= 0 && start <= end ? { start, end } : null
}

async function give(
  context: Context,
  { file: id, preview }: StorageUse,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const file = context.store.read(`file-metadata/${id}`)
  if (!isBranch(file) || file.s3Status !== 'available') throw notFound('There is no such file.')
  if (!preview) await ensureContent(context, id, file)
  const { name, type } = preview
    ? await previewOf(context, id, file, preview)
    : { name: id, type: typeOf(file) }
  const size = await context.storage.files.sizeOf(name)
  if (size === null) throw notFound('There is no such file.')
  const part = readRange(request.headers.range, size)
  const asked = queryOf(request).get('downloadas')
  const disposition = asked === null && SHOWN.test(type) ? 'inline' : 'attachment'
  const { start, end } = part ?? { start: 0, end: size - 1 }
  response.writeHead(part ? 206 : 200, {
    'Content-Type': type,
    'Content-Length': end - start + 1,
    'Content-Disposition': `${disposition}; filename*=UTF-8''${encodeURIComponent(toFileName(asked ?? file.name))}`,
    'X-Content-Type-Options': 'nosniff',
    ...(type !== PDF && { 'Content-Security-Policy': LOCKED_UP }),
    'Accept-Ranges': 'bytes',
    ...(part && { 'Content-Range': `bytes ${start}-${end}/${size}` }),
    'Cache-Control': 'private, max-age=3600, immutable',
    'Access-Control-Allow-Origin': '*',
  })
  if (request.method === 'HEAD' || size === 0) return response.end()
  // Whoever leaves the page in the middle ends the stream: nobody is left to be told.
  const path = context.storage.files.pathOf(name)
  await pipeline(createReadStream(path, { start, end }), response).catch(() => response.destroy())
}

async function take(
  { store, storage }: Context,
  { file: id, type }: StorageUse,
  request: IncomingMessage,
  response: ServerResponse,
) {
  if (type && request.headers['content-type'] !== type)
    throw refused('The headers differ from those that were signed.')
  if (store.read(`file-metadata/${id}/s3Status`) !== 'pending')
    throw refused('This address has served its purpose.')
  try {
    await storage.files.keep(id, request)
  } catch (error) {
    // Whoever has gone in the middle can be told nothing.
    if (response.destroyed) return
    // Nobody reads the rest of the file, nor what would come after it.
    response.setHeader('Connection', 'close')
    throw error
  }
  response.writeHead(200, { 'Access-Control-Allow-Origin': '*' }).end()
}

/** The storage behind the gateway: its addresses are signed, and all that it asks for. */
export const answerStorage: Door = (context, request, response) => {
  const token = queryOf(request).get('token') ?? ''
  const use = context.storage.useOf(token)
  const method = request.method === 'HEAD' ? 'GET' : request.method
  if (!use || use.method !== method) throw refused('The address is not signed for this.')
  return use.method === 'PUT'
    ? take(context, use, request, response)
    : give(context, use, request, response)
}
