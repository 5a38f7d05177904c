import { defer, of, throwError } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { AnswerEntry } from '~/forms/fields/answer'
import type { FormField } from '~/forms/fields/form-field'
import type { HttpRequestConfig } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { updateProjectFormReqResponseReduxRequest } from './form-answers'

/** What the server has, one after the other: each save but the last comes too late for its tag. */
const calls = vi.hoisted(() => ({ latest: [] as object[], sent: [] as unknown[] }))
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest: ({ method, body, headers }: HttpRequestConfig) =>
    defer(() => {
      const [item, ...later] = calls.latest
      if (method === 'GET') return of({ status: 200, response: { item } })
      calls.sent.push(JSON.parse(String(body)))
      expect(headers).toMatchObject({ 'If-Match': Object(item).ETag })
      if (!later.length) return of({ status: 200, response: {} })
      calls.latest = later
      return throwError(() => ({ status: 412 }))
    }),
}))

/** A response by the answers to its questions, in their order. */
const response = (id: string, formVersion: string, answers: Record<string, string>) => ({
  id,
  formVersion,
  fields: Object.keys(answers).map(
    (question): FormField => ({
      id: question,
      title: question,
      description: '',
      type: 'text_short',
      version: question,
      options: {},
    }),
  ),
  responses: Object.entries(answers).map(
    ([question, value]): AnswerEntry => ({
      id: question,
      type: 'text_short',
      result: { value },
    }),
  ),
})

const known = response('pull', 'v1', { meter: 'old', fuse: 'old', load: 'old' })
const mine = response('pull', 'v1', { meter: 'mine', fuse: 'old', load: 'old' })

it.each([
  [
    'of others to the same questions',
    response('pull', 'v1', { meter: 'theirs', fuse: 'new', load: 'old' }),
    response('pull', 'v1', { meter: 'mine', fuse: 'new', load: 'old' }),
  ],
  [
    'of others to a newer version of the form',
    response('pull', 'v2', { load: 'new', lamps: 'two', meter: 'old' }),
    response('pull', 'v2', { load: 'new', lamps: 'two', meter: 'mine' }),
  ],
  ['to another form', response('other', 'v1', { meter: 'theirs', fuse: 'new' }), mine],
])('leaves the answers %s alone', (_name, latest, saved) => {
  provideApiToken(() => 'token')
  calls.latest = [known, latest].map((formResponse, at) => ({ formResponse, ETag: `${at}` }))
  const toSend = ({ fields: _fields, ...formResponse }: typeof saved) => ({ formResponse })
  updateProjectFormReqResponseReduxRequest.options.requestFactory
    .sendRequest({ data: { id: 'requirement' }, body: { ...toSend(mine), known } }, {} as RootState)
    .subscribe()
  expect(calls.sent.at(-1)).toEqual(toSend(saved))
})
