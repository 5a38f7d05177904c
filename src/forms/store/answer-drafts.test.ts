/*
 * Checks how drafts of answers live and end: in the reducer alone, after a restart, and between
 * tabs that share one device. The first tests run lists of actions through the reducer and compare
 * what is left. The later ones build small tabs, in which each action changes the drafts, is
 * merged into the shared device and is announced to the epic that ends answers in all tabs.
 */
import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import type { AnsweredRecord } from '~/forms/answer-draft'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { loadStoredState, stateSaved } from '~/state/persistence'
import { mergeStored } from '~/state/persistence/merge-stored'
import {
  type AnswerDrafts,
  answerDrafts,
  answersNotSaved,
  answersSaved,
  cancelAnswers,
  dropAnswers,
  keepAnswers,
  savingAnswers,
} from './answer-drafts'
import { endInAllTabs } from './ended-answers'

/**
 * Starts from undefined, so the reducer begins with its own initial state.
 */
const run = (...actions: ReduxAction[]) =>
  actions.reduce<AnswerDrafts | undefined>(answerDrafts, undefined)

/** A record whose form has these answers by now. */
const recordOf = (response: string, stored: Record<string, string> = {}) =>
  ({
    id: response,
    name: response,
    formResponse: {
      id: response,
      fields: ['bolt', 'load', 'weather'].map((id) => ({ id, type: 'text_short', options: {} })),
      responses: ['bolt', 'load', 'weather'].map((id) => ({
        id,
        type: 'text_short',
        result: { value: stored[id] ?? null },
      })),
    },
  }) as unknown as AnsweredRecord

/**
 * Stands for a member's input: the answers now in the form, beside those the record already has.
 */
const enter = (response: string, answers: object, stored?: Record<string, string>) =>
  keepAnswers({ record: recordOf(response, stored), answers: { ...answers } })

/**
 * Reports exactly bolt 'N3-07' as saved, which is what the tabs below begin with.
 */
const saved = answersSaved(enter('pull', { bolt: 'N3-07' }).payload)

const answersIn = (drafts: AnswerDrafts = {}) =>
  Object.fromEntries(Object.entries(drafts).map(([id, { answers }]) => [id, answers]))

it('keeps what was entered until it is saved or cancelled', () => {
  const entered = [enter('pull', { bolt: 'N3-07' }), enter('diary', { weather: 'Rain' })]
  expect(answersIn(run(...entered, saved))).toEqual({ diary: { weather: 'Rain' } })
  // Entering nothing removes the draft, as there is no longer a difference to keep.
  expect(answersIn(run(...entered, enter('diary', {})))).toEqual({ pull: { bolt: 'N3-07' } })
})

it('keeps what was entered while the rest was on its way', () => {
  const sent = enter('pull', { bolt: 'N3-07' })
  const isSaved = answersSaved(sent.payload)
  expect(run(sent, isSaved)).toEqual({})
  // The save that arrives is for 'N3-07', but 'N3-08' was typed meanwhile. The draft no longer
  // matches what was sent, so it has to stay.
  expect(answersIn(run(sent, enter('pull', { bolt: 'N3-08' }), isSaved))).toEqual({
    pull: { bolt: 'N3-08' },
  })
})

it('leaves what stood there at the last press on Save to its member, who may only have looked', () => {
  const { payload: pressed } = enter('pull', { bolt: 'N3-07' })
  // A save that was pressed and failed: its answers are now owed to the member, whatever happens
  // in the form afterwards.
  const waiting = [
    enter('pull', pressed.answers),
    savingAnswers(pressed),
    answersNotSaved({ response: 'pull' }),
  ]
  // Once the form is opened with nothing entered, and once with other answers typed over the
  // failed ones.
  for (const later of [{}, { bolt: 'N3-08', load: '60 kN' }]) {
    const { payload: typed } = enter('pull', later)
    const drafts = [...waiting, keepAnswers(typed)]
    const isBack = Object.keys(later).length === 0
    // An empty form does not wipe out the failed save: bolt 'N3-07' is there again. Typed answers
    // take its place for now.
    expect(answersIn(run(...drafts))).toEqual({ pull: isBack ? pressed.answers : later })
    // Cancelling gives up only what was typed since, and returns to the answers of the failed
    // save.
    expect(answersIn(run(...drafts, cancelAnswers(typed)))).toEqual({ pull: pressed.answers })
    // Dropping is the stronger end: it takes away those answers as well.
    expect(run(...drafts, cancelAnswers(typed), dropAnswers(typed))).toEqual({})
    // What was typed since is no promise.
    expect(run(...drafts, answersSaved(pressed), cancelAnswers(typed))).toEqual({})
  }
  // They had arrived, and only the answer was lost.
  expect(run(...waiting, enter('pull', {}, { bolt: 'N3-07' }))).toEqual({})
})

it('goes on after a restart, with what was entered since', () => {
  const stored = run(enter('pull', { bolt: 'old' }), enter('diary', { weather: 'Rain' }))
  const load = loadStoredState({ forms: { [ANSWER_DRAFTS_NAME]: stored } })
  // The form was already in use when the stored state came in. For 'pull' the newer entry wins
  // over 'old', while 'diary' is taken from the store.
  expect(answersIn(run(enter('pull', { bolt: 'new' }), load))).toEqual({
    pull: { bolt: 'new' },
    diary: { weather: 'Rain' },
  })
})

/** What all tabs write to. */
let device: unknown

/** A page with the draft that the device has kept. */
function openTab(entered: object) {
  // A Subject replays nothing, so the epic must subscribe before the tab's first action.
  const action$ = new Subject<ReduxAction>()
  const tab = {
    drafts: run(enter('diary', { weather: 'Rain' })),
    isClosing: false,
    // Refers to tab and not to this, as the method is also passed on its own to subscribe. The
    // state from before is kept because the merge needs both sides to tell what this tab has
    // changed.
    dispatch(action: ReduxAction) {
      const before = tab.drafts
      tab.drafts = answerDrafts(before, action)
      device = mergeStored(device, before, tab.drafts)
      // A closing tab no longer gets to announce that its state was saved.
      if (!tab.isClosing) action$.next(stateSaved(getState()))
    },
  }
  const getState = () => ({ forms: { [ANSWER_DRAFTS_NAME]: tab.drafts } })
  const store = { getState } as unknown as EpicStore
  endInAllTabs(action$, store, {} as never).subscribe(tab.dispatch)
  tab.dispatch(enter('pull', entered))
  return tab
}

beforeEach(() => {
  // Each test begins with a device that holds only the diary, the same draft that every tab opens
  // with.
  device = run(enter('diary', { weather: 'Rain' }))
})

it('waits in no tab once another one has saved it', async () => {
  const [here, there] = [openTab({ bolt: 'N3-07' }), openTab({ bolt: 'N3-07' })]
  here.dispatch(saved)
  // The second tab did nothing itself: its draft, equal to the saved one, must go because of the
  // news from the first.
  await vi.waitFor(() => expect(answersIn(there.drafts)).toEqual({ diary: { weather: 'Rain' } }))
})

it('stays on the device when another tab has saved other answers to the same form', async () => {
  // Both tabs have a draft for the same form, but the device keeps one entry for it, so the end of
  // one draft can take the other along.
  const [here] = [openTab({ bolt: 'N3-07' }), openTab({ load: '60 kN' })]
  const later = enter('pull', { bolt: 'N3-08' })
  const isSaved = answersSaved(later.payload)
  // Three ways for a draft to end: saved, emptied by hand, and saved just as the page closes.
  for (const end of [isSaved, enter('pull', {}), 'closes']) {
    // Puts the draft back, since the round before has ended it.
    here.dispatch(later)
    here.isClosing = end === 'closes'
    here.dispatch(typeof end === 'string' ? isSaved : end)
    // Nothing was announced in this round, so the event of the page being left has to do it.
    if (here.isClosing) window.dispatchEvent(new Event('pagehide'))
    // Checked at once, before the other tab can react: the entry is gone for both.
    expect(answersIn(device as AnswerDrafts)).not.toHaveProperty('pull')
    // Then the draft of the other tab, load '60 kN', must be back on the device, though nobody
    // typed there again.
    await vi.waitFor(() =>
      expect(answersIn(device as AnswerDrafts)).toHaveProperty('pull', { load: '60 kN' }),
    )
  }
})
