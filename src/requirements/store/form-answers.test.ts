/*
 * Runs the real request for saving form answers against a scripted server, to show how answers are
 * merged when others have saved in between. Each save queues the versions the server will hold;
 * the faked client serves the first of them to a read and refuses a write with 412 while later
 * ones are waiting, which drives the request's retry. What was written collects in calls.sent, and
 * a mocked settleConflicts stands for the member's choice. The last test leaves requests aside and
 * checks how a draft takes in a newer record.
 */
import { defer, lastValueFrom, of, throwError } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { provideApiToken } from '~/core-utilities/rest-access'
import { DELETED } from '~/domain/merge-edit'
import { type AnswerDraft, refreshDraft } from '~/forms/answer-draft'
import type { AnswerEntry } from '~/forms/fields/answer'
import type { FormField } from '~/forms/fields/form-field'
import type { HttpRequestConfig } from '~/platform/http-client'
import type { FormRequirement } from '~/requirements/requirement-record'
import type { RootState } from '~/state/root-state'
import { toAnswersUpdate, updateProjectFormReqResponseReduxRequest } from './form-answers'

/** What the server has, one after the other: each save but the last comes too late for its tag. */
const calls = vi.hoisted(() => ({ latest: [] as object[], sent: [] as unknown[] }))
// The work sits in defer, so each subscription, and with it each retry, looks at the queue as it
// is by then.
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest: ({ method, body, headers }: HttpRequestConfig) =>
    defer(() => {
      // The first version stays in place for a read and the write that follows it. Only a refused
      // write moves the queue on, so the next read finds newer answers and a newer tag.
      const [item, ...later] = calls.latest
      if (method === 'GET') return of({ status: 200, response: { item } })
      // Bodies are noted before the reply is chosen, so refused writes are in the list too. That
      // is why tests with a retry look at the last entry only.
      calls.sent.push(JSON.parse(String(body)))
      expect(headers).toMatchObject({ 'If-Match': Object(item).ETag })
      if (!later.length) return of({ status: 200, response: {} })
      calls.latest = later
      return throwError(() => ({ status: 412 }))
    }),
}))

/**
 * Vitest moves vi.mock above the imports, so the function its factory uses has to be hoisted as
 * well.
 */
const settleConflicts = vi.hoisted(() => vi.fn())
vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts }))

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

/**
 * The common base: the member changed only the meter, so whatever differs from this in a later
 * version was done by others.
 */
const known = response('pull', 'v1', { meter: 'old', fuse: 'old', load: 'old' })
const mine = response('pull', 'v1', { meter: 'mine', fuse: 'old', load: 'old' })

/**
 * The questions stay out of the expected body, as only the id, the version and the responses are
 * sent.
 */
const toSend = ({ fields: _fields, ...formResponse }: typeof mine) => ({ formResponse })

const requirement = { id: 'requirement', formResponse: known } as unknown as FormRequirement

/** Saves mine, while the server has these one after the other. */
function save(...latest: (typeof mine)[]) {
  // Tags are the positions in the queue, '0' and then '1', so a write that carries the tag of an
  // earlier read fails the header check.
  calls.latest = latest.map((formResponse, at) => ({ formResponse, ETag: `${at}` }))
  const draft = { record: requirement, answers: { meter: 'mine' }, sent: [{ meter: 'first' }] }
  const update = toAnswersUpdate(draft, mine)
  const { requestFactory } = updateProjectFormReqResponseReduxRequest.options
  return lastValueFrom(requestFactory.sendRequest(update, {} as RootState))
}

// Resetting the mock also drops the choice that an earlier test had resolved. Without a choice it
// returns undefined, and the tests that expect EDITING_GOES_ON rely on this.
beforeEach(() => {
  provideApiToken(() => 'token')
  calls.sent = []
  settleConflicts.mockReset()
})

// In each case the first write is refused and the second meets the version given here. In the
// third, the server's 'first' equals what the draft lists as sent, so it counts as the member's
// own and 'mine' replaces it without a question. In the fourth, the form's id differs, so nothing
// is merged and the member's answers go out whole.
it.each([
  [
    'of others to the same questions',
    response('pull', 'v1', { meter: 'old', fuse: 'new', load: 'old' }),
    response('pull', 'v1', { meter: 'mine', fuse: 'new', load: 'old' }),
  ],
  [
    'of others to a newer version of the form',
    response('pull', 'v2', { load: 'new', lamps: 'two', meter: 'old' }),
    response('pull', 'v2', { load: 'new', lamps: 'two', meter: 'mine' }),
  ],
  [
    'that are its own, of which only the reply was lost,',
    response('pull', 'v1', { meter: 'first', fuse: 'new', load: 'old' }),
    response('pull', 'v1', { meter: 'mine', fuse: 'new', load: 'old' }),
  ],
  ['to another form', response('other', 'v1', { meter: 'theirs', fuse: 'new' }), mine],
])('leaves the answers %s alone', async (_name, latest, saved) => {
  await save(known, latest)
  expect(calls.sent.at(-1)).toEqual(toSend(saved))
  expect(settleConflicts).not.toHaveBeenCalled()
})

const theirs = response('pull', 'v1', { meter: 'theirs', fuse: 'new', load: 'old' })

// Both versions are the same here, yet the first write is still refused. The choice must outlast
// the retry: the second round takes the version just read as its base, finds no new difference and
// asks nobody again.
it.each(['mine', 'theirs'])('asks whose answer to the same question stays: %s', async (side) => {
  settleConflicts.mockResolvedValue([side])
  await save(theirs, theirs)
  expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
    expect.objectContaining({ label: { text: 'meter' }, mine: 'mine', theirs: 'theirs' }),
  ])
  const saved = response('pull', 'v1', { meter: side, fuse: 'new', load: 'old' })
  expect(calls.sent.at(-1)).toEqual(toSend(saved))
})

// The mock gives no choice here, so the save fails between the read and the write.
it('saves nothing for who would rather go on editing', async () => {
  await expect(save(theirs)).rejects.toBe(EDITING_GOES_ON)
  expect(calls.sent).toEqual([])
})

it('shows once more what was answered to a question that others have deleted', async () => {
  const latest = response('pull', 'v2', { fuse: 'old', load: 'old' })
  await expect(save(latest)).rejects.toBe(EDITING_GOES_ON)
  settleConflicts.mockResolvedValue(['theirs'])
  await save(latest)
  expect(settleConflicts).toHaveBeenLastCalledWith([
    { label: { text: 'meter' }, mine: 'mine', theirs: DELETED, isLost: true },
  ])
  expect(calls.sent).toEqual([toSend(latest)])
})

it('goes on with what was begun beside the answers and questions of others', () => {
  const draft = { record: requirement, answers: { meter: 'mine' } }
  const goOn = (formResponse: typeof known, from = draft as AnswerDraft) =>
    refreshDraft(from, { ...requirement, formResponse })
  // The meter keeps its old value in the record although others changed it, because the draft has
  // an answer to it. The conflict can then still be noticed when the draft is saved. The fuse,
  // left alone by the member, takes the new value.
  expect(goOn(theirs).record.formResponse?.responses).toEqual(
    response('pull', 'v1', { meter: 'old', fuse: 'new', load: 'old' }).responses,
  )

  const latest = response('pull', 'v2', { fuse: 'old', load: 'old' })
  const begun = goOn(latest)
  expect(begun.answers).toEqual({ meter: 'mine' })
  // The deleted question comes back behind those of the new version, so the answer that was begun
  // still has a place to show.
  expect(begun.record.formResponse?.fields.map(({ id }) => id)).toEqual(['fuse', 'load', 'meter'])
  // Taking in the same version twice must change nothing, or the restored question would pile up
  // or get lost.
  expect(goOn(latest, begun)).toEqual(begun)
})
