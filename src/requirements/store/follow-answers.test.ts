/*
 * Before work changes its status, the answers still waiting for it must reach the server; these
 * tests run prepareStatus against a server object whose status and item they set. saveBeforeStatus
 * registers its handler once, and all tests share the drafts that dispatch reduces. The cases
 * cover which records and statuses cause a save, which failures stop the status change, and what
 * is shown right after a save.
 */
import { EMPTY, of, throwError } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { isFinal } from '~/core-utilities/failures'
import { provideApiToken } from '~/core-utilities/rest-access'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import { type AnswerDrafts, answerDrafts, keepAnswers } from '~/forms/store/answer-drafts'
import type { HttpRequestConfig } from '~/platform/http-client'
import type { FormRequirement } from '~/requirements/requirement-record'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { prepareStatus } from '~/tasks/before-status'
import { saveBeforeStatus, showTakenAnswers } from './follow-answers'
import { assetFormRequirementReduxItem, projectFormRequirementReduxItem } from './items'

/**
 * vi.mock is moved above the imports and other constants, so what its factory uses has to be
 * hoisted as well.
 */
const server = vi.hoisted(() => ({ status: 200, saved: [] as string[], item: {} }))
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest({ method, body }: HttpRequestConfig) {
    // Any status but 200 fails each request, reading and saving alike.
    if (server.status !== 200) return throwError(() => ({ status: server.status }))
    // Only a PATCH counts as saved, and only the value of its first response is noted.
    if (method === 'PATCH')
      server.saved.push(JSON.parse(String(body)).formResponse.responses[0].result.value)
    return of({ status: 200, response: method === 'GET' ? { item: server.item } : {} })
  },
}))

const requirement = {
  id: 'pull',
  collection: 'form-requirements',
  task: { id: 'bolts', collection: 'tasks' },
  prj: 'masts',
  ast: 'scar-top/',
  formResponse: {
    id: 'answers',
    formVersion: 'v1',
    fields: [{ id: 'load', type: 'text_short', options: {} }],
    responses: [{ id: 'load', type: 'text_short', result: { value: null } }],
  },
} as unknown as FormRequirement

let drafts: AnswerDrafts | undefined
const dispatch = (action: ReduxAction) => {
  drafts = answerDrafts(drafts, action)
  return action
}
const store = { getState: () => ({ forms: { [ANSWER_DRAFTS_NAME]: drafts } }), dispatch }
// Calling it is enough: the handler is registered at once, and the returned EMPTY has nothing to
// subscribe to.
saveBeforeStatus(EMPTY, store as unknown as EpicStore, {} as never)

const [form, task, finished] = [
  { id: 'pull' },
  { id: 'bolts', status: 'in_progress' },
  { id: 'bolts', status: 'approved' },
]

beforeEach(() => {
  // Changes the object in place, because the mocked client holds on to this very one.
  Object.assign(server, { status: 200, saved: [], item: requirement })
  provideApiToken(() => 'token')
  // Entered anew for each test, since a successful save removes the draft.
  dispatch(keepAnswers({ record: requirement, answers: { load: '60 kN' } }))
})

// The draft's requirement names its task "bolts", its project "masts" and its asset "scar-top/";
// the id "scar-top/masts" is the last two joined.
it.each([
  ['with the form that is handed in', form, 'submitted', true],
  ['with its task', task, 'approved', true],
  ['with its project', { id: 'masts' }, 'complete', true],
  ['with its asset in the project', { id: 'scar-top/masts' }, 'complete', true],
  ['not while work goes on', form, 'in_progress', false],
  ['not with other work', { id: 'crane' }, 'submitted', false],
  ['not with finished work, which takes none', finished, 'cancelled', false],
])('saves what was just entered %s', async (_name, record, status, isSaved) => {
  await prepareStatus(record, status, () => true)
  expect([server.saved, Object.keys(drafts ?? {})]).toEqual(
    isSaved ? [['60 kN'], []] : [[], ['answers']],
  )
})

// A failure that may pass, such as 0 or 503, stops even the task. A final one, 409, stops only the
// form itself: for the task "bolts" the draft's id "pull" differs, so the error is swallowed and
// the status goes on.
it.each([
  ['Without a network nothing is handed in', 0, task, 'forms.answers.waiting.message', undefined],
  ['Nor while the server fails', 503, task, 'forms.answers.waiting.message', undefined],
  ['A form is not without them', 409, form, 'failure.approved.message', 'failure.approved.message'],
  ['Other work does not wait for what can never be saved', 409, task, null, expect.any(String)],
])('%s', async (_name, status, record, told, refusal) => {
  server.status = status
  // Turns a rejection into a value, so that null stands for a status change that was let through.
  const failure = await prepareStatus(record, 'submitted', () => true).then(
    () => null,
    (error) => error,
  )
  expect(failure).toEqual(told && { status, code: told })
  // Else a status that waits on the device would be given up.
  if (told) expect(isFinal(failure)).toBe(refusal !== undefined)
  // Whatever the failure, the answers stay; a refusal is noted only when another try can't help.
  expect(drafts?.answers).toMatchObject({ answers: { load: '60 kN' }, refusal })
})

it('shows what is saved before the record itself comes anew', async () => {
  const { actions, options } = projectFormRequirementReduxItem
  const item = { ...requirement, name: 'Pull test' }
  const stateOf = (shown: object) => shown as ReturnType<typeof options.getState>
  // Only the project item holds the form. The asset item is empty, so the epic must send one
  // action, not two.
  vi.spyOn(options, 'getState').mockReturnValue(stateOf({ item }))
  vi.spyOn(assetFormRequirementReduxItem.options, 'getState').mockReturnValue(stateOf({}))
  const shown: ReduxAction[] = []
  // Listens before the save, which is what makes the taken answers known.
  const showing = showTakenAnswers(EMPTY, store as unknown as EpicStore, {} as never).subscribe(
    (action) => shown.push(action),
  )
  await prepareStatus(form, 'submitted', () => true)
  showing.unsubscribe()
  const responses = [expect.objectContaining({ result: { value: '60 kN' } })]
  // The name "Pull test" exists only in the shown item, so finding it here proves that just
  // formResponse is replaced.
  expect(shown).toEqual([
    actions.syncItemSuccess(
      { item: { ...item, formResponse: { ...item.formResponse, responses } } } as never,
      { id: 'pull' },
    ),
  ])
})
