import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Faults } from '../faults'
import { explain, ServiceError } from '../model/service-error'
import { type Answer, type Call, decodePath, readBody, splitUrl } from './call'
import { chooseEncoding, encode } from './encode'

/** Serves what is no request to the services: the web app. */
export type PageHandler = (
  request: IncomingMessage,
  response: ServerResponse,
  next: () => void,
) => unknown

export type Answerer = (call: Call) => Answer | Promise<Answer>

export interface Answerers {
  faults: Faults
  /** By the first part of the path. */
  services: Map<string, Answerer>
  /** Likewise, for those that read and write the connection themselves. */
  doors: Map<string, PageHandler>
  pages?: PageHandler
}

/** The app may come from another origin: a phone, or a server of its own. */
const OPEN_TO_ALL = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
  'Access-Control-Max-Age': '600',
}

/** In characters. Shorter texts travel in one packet anyway. */
const WORTH_SHRINKING = 1000

const LOOPBACK = /^(::1|(::ffff:)?127\..*)$/

/** Answers one HTTP request, whatever goes wrong on the way. */
export async function answerCall(
  { faults, services, doors, pages }: Answerers,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const { method = 'GET', headers } = request
  const { path: text, query } = splitUrl(request.url)
  try {
    if (method === 'OPTIONS') {
      const asked = headers['access-control-request-headers'] ?? ''
      return send(response, { status: 204, headers: { 'Access-Control-Allow-Headers': asked } })
    }
    const path = decodePath(text)
    const cut = await faults.meet(text)
    if (cut === 'at once') return request.destroy()
    if (cut) response.writeHead = () => response.destroy()

    const answer = services.get(path[0] ?? '')
    const handle = doors.get(path[0] ?? '') ?? pages
    const leaveOpen = () =>
      send(response, refuse(new ServiceError(404, 'There is no such address.')))
    // "/pins/" is a pin whose id got lost, not all of them.
    if (answer && text.endsWith('/')) await leaveOpen()
    else if (answer) {
      const isLocal = LOOPBACK.test(request.socket.remoteAddress ?? '')
      const body = await readBody(request)
      await send(response, await answer({ method, path, query, headers, isLocal, body }))
    } else if (handle) await handle(request, response, leaveOpen)
    else await leaveOpen()
  } catch (error) {
    await send(response, refuse(error))
  }
}

function refuse(error: unknown): Answer {
  const told = explain(error)
  return { status: told.statusCode, body: told }
}

async function send(response: ServerResponse, { status, body, headers }: Answer) {
  const text = typeof body === 'string' ? body : (JSON.stringify(body) ?? '')
  const encoding = text.length > WORTH_SHRINKING ? chooseEncoding(response.req) : undefined
  const data = encoding ? await encode(text, encoding) : text
  // A download that has begun can only be cut off, or its reader would wait for the rest.
  if (response.headersSent) response.destroy()
  if (response.destroyed) return
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
    Vary: 'Accept-Encoding',
    ...(encoding && { 'Content-Encoding': encoding }),
    ...OPEN_TO_ALL,
    ...headers,
  })
  response.end(data)
}
