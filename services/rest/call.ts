import type { IncomingMessage } from 'node:http'
import { isData } from '../model/input'
import { ServiceError } from '../model/service-error'

const LARGEST_BODY = 8 * 1024 * 1024

/** One HTTP request, read. */
export interface Call {
  method: string
  /** The path's parts, decoded; a part may hold any character. */
  path: string[]
  query: Record<string, string>
  headers: IncomingMessage['headers']
  /** Whether it comes from this machine. */
  isLocal: boolean
  body: string
}

/** What goes back; a text is sent as it is, all else as JSON. */
export interface Answer {
  status: number
  body?: unknown
  headers?: Record<string, string>
}

export const splitUrl = (url = '/') => {
  const [path = '', query = ''] = url.split('?', 2)
  return { path, query: Object.fromEntries(new URLSearchParams(query)) }
}

export function decodePath(path: string) {
  try {
    return path.split('/').filter(Boolean).map(decodeURIComponent)
  } catch {
    throw new ServiceError(400, 'The address is not readable.')
  }
}

export async function readBody(request: IncomingMessage) {
  const pieces: Buffer[] = []
  let size = 0
  try {
    for await (const piece of request) {
      size += piece.length
      // Read to its end, or the sender would never look at the answer.
      if (size <= LARGEST_BODY) pieces.push(piece)
    }
  } catch {
    throw new ServiceError(400, 'The request was cut off.')
  }
  if (size > LARGEST_BODY) throw new ServiceError(413, 'The request is too large.')
  return Buffer.concat(pieces).toString('utf8')
}

/** The client sends JSON under any content type. */
export function readJson(body: string): unknown {
  if (body === '') return {}
  try {
    const data: unknown = JSON.parse(body)
    if (isData(data)) return data
  } catch {
    throw new ServiceError(400, 'The body is no JSON.')
  }
  throw new ServiceError(400, 'The body is nested too deeply.')
}
