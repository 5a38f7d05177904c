/*
 * Answers entered into forms are followed through the reducer: kept, saved, given up, and loaded
 * again after a restart. The later tests open several tabs, each with its own drafts and its own
 * endInAllTabs epic, which share one device value and talk over a BroadcastChannel. A tab's
 * dispatch reduces, writes to the device and then wakes the epic, in that order. Messages between
 * tabs arrive later, hence the waiting.
 */
import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { ANSWER_DRAFTS_NAME } from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import type { ReduxAction } from '~/state/action'
import { RequestStatus } from '~/state/enums'
import type { EpicStore } from '~/state/epics/epic'
import { loadStoredState, stateSaved } from '~/state/persistence'
import { mergeStored } from '~/state/persistence/merge-stored'
import { type AnswerDrafts, answerDrafts, answersSaved, keepAnswers } from './answer-drafts'
import { endInAllTabs } from './ended-answers'
import { updateProjectFormReqResponseReduxRequest } from './form-answers'

const { sendRequest, requestSuccess } = updateProjectFormReqResponseReduxRequest.actions

/**
 * Starts from undefined, so the reducer's own default of no drafts is used too.
 */
const run = (...actions: ReduxAction[]) =>
  actions.reduce<AnswerDrafts | undefined>(answerDrafts, undefined)

const requirementOf = (response: string) =>
  ({ id: response, name: response, formResponse: { id: response } }) as FormRequirement

const enter = (response: string, answers: object) =>
  keepAnswers({ requirement: requirementOf(response), answers: { ...answers } })

const request = {
  data: { id: 'requirement' },
  body: { formResponse: { id: 'pull', formVersion: 'v1', responses: [] } },
}
/**
 * Ends the draft whose key is the response id in the request body, here "pull", whatever its
 * answers are.
 */
const saved = requestSuccess(
  { status: RequestStatus.SUCCESS, request, ajaxResponse: { status: 200 } as never },
  { sent: sendRequest(request) },
)

const answersIn = (drafts: AnswerDrafts = {}) =>
  Object.fromEntries(Object.entries(drafts).map(([id, { answers }]) => [id, answers]))

it('keeps what was entered until it is saved or cancelled', () => {
  const entered = [enter('pull', { bolt: 'N3-07' }), enter('diary', { weather: 'Rain' })]
  expect(answersIn(run(...entered, sendRequest(request)))).toEqual({
    pull: { bolt: 'N3-07' },
    diary: { weather: 'Rain' },
  })
  expect(answersIn(run(...entered, saved))).toEqual({ diary: { weather: 'Rain' } })
  expect(answersIn(run(...entered, enter('diary', {})))).toEqual({ pull: { bolt: 'N3-07' } })
})

it('keeps what was entered while the rest was on its way', () => {
  const sent = enter('pull', { bolt: 'N3-07' })
  const isSaved = answersSaved(sent.payload)
  expect(run(sent, isSaved)).toEqual({})
  // N3-08 is no longer what was sent, so the saved N3-07 must not remove it; the reducer compares
  // answers by value and only counts outlived up to 1.
  expect(answersIn(run(sent, enter('pull', { bolt: 'N3-08' }), isSaved))).toEqual({
    pull: { bolt: 'N3-08' },
  })
})

it('goes on after a restart, with what was entered since', () => {
  const stored = run(enter('pull', { bolt: 'old' }), enter('diary', { weather: 'Rain' }))
  const load = loadStoredState({ requirements: { [ANSWER_DRAFTS_NAME]: stored } })
  // The load comes after the new entry: "new" wins over the stored "old", while the diary, which
  // only the device had, is taken up.
  expect(answersIn(run(enter('pull', { bolt: 'new' }), load))).toEqual({
    pull: { bolt: 'new' },
    diary: { weather: 'Rain' },
  })
})

/** What all tabs write to. */
let device: unknown

/** A page with the draft that the device has kept. */
function openTab(entered: object) {
  const action$ = new Subject<ReduxAction>()
  const tab = {
    drafts: run(enter('diary', { weather: 'Rain' })),
    isClosing: false,
    dispatch(action: ReduxAction) {
      const before = tab.drafts
      tab.drafts = answerDrafts(before, action)
      device = mergeStored(device, before, tab.drafts)
      if (!tab.isClosing) action$.next(stateSaved(getState()))
    },
  }
  const getState = () => ({ requirements: { [ANSWER_DRAFTS_NAME]: tab.drafts } })
  const store = { getState } as unknown as EpicStore
  // Subscribed before the first entry, because the Subject replays nothing and the epic compares
  // pairs of states. Entering "pull" gives it the first state, and only then can a later removal
  // be noticed and told to the others.
  endInAllTabs(action$, store, {} as never).subscribe(tab.dispatch)
  tab.dispatch(enter('pull', entered))
  return tab
}

beforeEach(() => {
  device = run(enter('diary', { weather: 'Rain' }))
})

it('waits in no tab once another one has saved it', async () => {
  const [here, there] = [openTab({ bolt: 'N3-07' }), openTab({ bolt: 'N3-07' })]
  here.dispatch(saved)
  // The other tab holds equal answers, so the message removes its draft. It then tells of that
  // removal in turn, which changes nothing here, where the draft is already gone.
  await vi.waitFor(() => expect(answersIn(there.drafts)).toEqual({ diary: { weather: 'Rain' } }))
})

it('stays on the device when another tab has saved other answers to the same form', async () => {
  const [here] = [openTab({ bolt: 'N3-07' }), openTab({ load: '60 kN' })]
  for (const end of [saved, enter('pull', {}), 'closes']) {
    // Each round needs a fresh draft, since the round before has ended the last one.
    here.dispatch(enter('pull', { bolt: 'N3-08' }))
    here.isClosing = end === 'closes'
    here.dispatch(typeof end === 'string' ? saved : end)
    if (here.isClosing) window.dispatchEvent(new Event('pagehide'))
    // Checked before any message can arrive: the device has one entry per form, so ending this
    // tab's answers takes the other tab's from it too.
    expect(answersIn(device as AnswerDrafts)).not.toHaveProperty('pull')
    // The answers differ, so the other tab keeps its draft and raises outlived, in the first round
    // from none to 1. That change is what makes it write the draft to the device again.
    await vi.waitFor(() =>
      expect(answersIn(device as AnswerDrafts)).toHaveProperty('pull', { load: '60 kN' }),
    )
  }
})
