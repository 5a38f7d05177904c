import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Faults } from '../faults'
import { ServiceError } from '../model/service-error'
import { type Answer, type Call, decodePath, readBody, splitUrl } from './call'
import type { RestApi } from './rest-api'
import type { SdkIdentity } from './sdk-identity'

interface Services {
  faults: Faults
  identity: SdkIdentity
  api: RestApi
}

/** The app may come from another origin: a phone, or a server of its own. */
const OPEN_TO_ALL = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Expose-Headers': '*',
}
const PREFLIGHT = {
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
  'Access-Control-Max-Age': '600',
}

/** Answers one HTTP request, whatever goes wrong on the way. */
export async function answerCall(
  { faults, identity, api }: Services,
  request: IncomingMessage,
  response: ServerResponse,
  pages?: (request: IncomingMessage, response: ServerResponse) => unknown,
) {
  const { method = 'GET', headers } = request
  const { path, query } = splitUrl(request.url)
  if (method === 'OPTIONS') {
    const asked = headers['access-control-request-headers'] ?? ''
    const allowed = { 'Access-Control-Allow-Headers': asked, ...PREFLIGHT }
    return send(response, { status: 204, headers: allowed })
  }
  const fault = faults.next(path)
  if (fault?.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay))
  if (fault?.isCut) return request.destroy()
  if (fault?.status) return send(response, refuse(new ServiceError(fault.status, 'As asked for.')))

  const isCall = /^\/(api|[a-z]+\.googleapis\.com)\//.test(path)
  if (!isCall && pages) return pages(request, response)
  try {
    const call: Call = {
      method,
      path: decodePath(path),
      query,
      headers,
      body: await readBody(request),
    }
    const answer =
      identity.answer(call) ??
      (call.path[0] === 'api' ? await api.answer({ ...call, path: call.path.slice(1) }) : null)
    send(response, answer ?? refuse(new ServiceError(404, 'There is no such address.')))
  } catch (error) {
    send(response, refuse(error))
  }
}

function refuse(error: unknown): Answer {
  if (error instanceof ServiceError) return { status: error.statusCode, body: error }
  console.error(error)
  return { status: 500, body: new ServiceError(500, 'The services failed.') }
}

function send(response: ServerResponse, { status, body, headers }: Answer) {
  if (response.destroyed) return
  const text = body === undefined ? '' : typeof body === 'string' ? body : JSON.stringify(body)
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
    ...OPEN_TO_ALL,
    ...headers,
  })
  response.end(text)
}
