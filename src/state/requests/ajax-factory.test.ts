/*
 * Tests AjaxFactory from two sides. The first group puts a spy in the place of its `ajax` field
 * and looks at the config formed from the options, the request value and the root state. The
 * second keeps the real sender and calls a local HTTP server, which takes the status of its answer
 * from the path, to see what the stream emits or fails with.
 */
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { firstValueFrom, of } from 'rxjs'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { AjaxFactory, type AjaxFactoryOptions } from './ajax-factory'

interface Rename {
  id: string
  name: string
}

/**
 * The factory hands the root state to `getToken` alone, so a token is all it needs.
 */
const state = { token: 'abc' } as unknown as RootState
const getToken = (from: RootState) => (from as unknown as { token: string }).token

/**
 * Options given here override the defaults. The spy can be set after construction because
 * `sendRequest` reads `ajax` at each call.
 */
const build = (options: Partial<AjaxFactoryOptions<Rename>>) => {
  const factory = new AjaxFactory<Rename>({
    method: 'PATCH',
    url: ({ id }) => `/api/projects/${id}`,
    ...options,
  })
  const ajax = vi.fn((_config: HttpRequestConfig) => of({ status: 200 } as HttpResponse))
  factory.ajax = ajax
  return { factory, ajax }
}

const rename = { id: 'p1', name: 'Mast' }

describe('AjaxFactory', () => {
  it('asks for JSON with the bearer token, and sends the whole request value as the body', () => {
    const { factory, ajax } = build({ getToken, useBody: true, crossDomain: true })
    factory.sendRequest(rename, state)
    expect(ajax).toHaveBeenCalledWith({
      crossDomain: true,
      headers: { Accept: 'application/json', Authorization: 'Bearer abc' },
      method: 'PATCH',
      responseType: 'json',
      timeout: 0,
      url: '/api/projects/p1',
      body: '{"id":"p1","name":"Mast"}',
    })
  })

  it('refuses to form a call without a token before any other option runs', () => {
    const url = vi.fn()
    const { factory, ajax } = build({ getToken, url })
    const signedOut = { token: '' } as unknown as RootState
    // An empty token counts as missing. The headers come before the url in the config's literal,
    // so their error leaves `url` uncalled.
    expect(() => factory.sendRequest(rename, signedOut)).toThrow(
      'Cannot send request without auth token!',
    )
    expect(factory.hasRequiredAuth(signedOut)).toBe(false)
    expect(url).not.toHaveBeenCalled()
    expect(ajax).not.toHaveBeenCalled()
  })

  it('carries no body unless told to, and lets the caller have the last word on headers', () => {
    const { factory } = build({
      serializeBody: () => 'unused',
      modifyHeaders: (headers, { id }) => ({ ...headers, Accept: 'text/csv', ETag: id }),
    })
    const config = factory.getRequestConfig(rename, state)
    // Without `useBody` the key itself is left out, even with a serializer at hand.
    expect(config).not.toHaveProperty('body')
    expect(config.headers).toEqual({ Accept: 'text/csv', ETag: 'p1' })
    // Without `getToken` the state is not read, so an empty one will do.
    expect(factory.hasRequiredAuth({} as RootState)).toBe(true)
  })
})

describe('a call over the network', () => {
  const seen: IncomingMessage[] = []
  const server = createServer((request, response) => {
    seen.push(request)
    response.setHeader('Access-Control-Allow-Origin', '*')
    response.setHeader('Access-Control-Allow-Headers', 'accept')
    // '/304' gives 304, while '/silence' gives NaN, and that request stays unanswered.
    const status = Number(request.url?.slice(1))
    if (status) response.writeHead(status).end(status === 304 ? undefined : '{"item":1}')
  })
  // To be called from within a test, as the port is known only once the server listens.
  const send = (path: string, requestTimeout = 0) => {
    const { port } = server.address() as AddressInfo
    const url = `http://127.0.0.1:${port}/${path}`
    return new AjaxFactory({ method: 'GET', url, crossDomain: true, requestTimeout }).sendRequest(
      null,
      state,
    )
  }

  beforeAll(() => new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening)))
  afterAll(() => {
    // Otherwise closing would wait for connections that are still open.
    server.closeAllConnections()
    server.close()
  })

  it('gives the parsed body, and goes out again for each subscription', async () => {
    const call$ = send('200')
    seen.length = 0
    expect(await firstValueFrom(call$)).toMatchObject({ status: 200, response: { item: 1 } })
    await firstValueFrom(call$)
    // One stream with two subscriptions makes two requests.
    expect(seen).toHaveLength(2)
  })

  it.each([
    ['an unchanged record', '304', 304],
    ['a refusal', '401', 401],
    ['a time-out', 'silence', 0],
  ])('fails with the status of %s', async (_name, path, status) => {
    // Only the silent row gets a limit, of 50 ms; it ends with status 0.
    await expect(firstValueFrom(send(path, status ? 0 : 50))).rejects.toMatchObject({ status })
  })
})
