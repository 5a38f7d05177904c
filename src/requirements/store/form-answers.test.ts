import { of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { AnswerEntry } from '~/forms/fields/answer'
import type { HttpRequestConfig } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { updateProjectFormReqResponseReduxRequest } from './form-answers'

const calls = vi.hoisted(() => ({ latest: {}, sent: [] as unknown[] }))
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest({ method, body }: HttpRequestConfig) {
    if (method === 'GET') return of({ status: 200, response: { item: calls.latest } })
    calls.sent.push(JSON.parse(String(body)))
    return of({ status: 200, response: {} })
  },
}))

const answers = (...values: string[]): AnswerEntry[] =>
  values.map((value, at) => ({ id: `q${at}`, type: 'text_short', result: { value } }))
const form = (id: string, ...values: string[]) => ({
  id,
  formVersion: 'v1',
  responses: answers(...values),
})

it('leaves the answers alone that others gave meanwhile', () => {
  provideApiToken(() => 'token')
  const save = (latest: object) => {
    calls.latest = { formResponse: latest }
    const body = { formResponse: form('pull', 'mine', 'old'), known: answers('before', 'old') }
    updateProjectFormReqResponseReduxRequest.options.requestFactory
      .sendRequest({ data: { id: 'requirement' }, body }, {} as RootState)
      .subscribe()
    return calls.sent.at(-1)
  }
  expect(save(form('pull', 'theirs', 'new'))).toEqual({ formResponse: form('pull', 'mine', 'new') })
  expect(save(form('other', 'theirs', 'new'))).toEqual({
    formResponse: form('pull', 'mine', 'old'),
  })
})
