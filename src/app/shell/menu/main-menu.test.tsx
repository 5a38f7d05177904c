/*
 * Draws the connected menu in a page and checks it from outside: by its text and classes, and by
 * the actions that reach the store. `open` draws it over a given state, `show` swaps that state
 * for another, and `render` draws again with other props. `ways` turns the links into short
 * strings, so that a whole menu can be compared at once. The member `ann` and her stream of
 * changes are shared by the tests.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { selectedProject } from '~/app/model/actions'
import { stateWith } from '~/app/model/test-state'
import { showPanel } from '~/app/notifications/actions'
import { NoteState } from '~/app/notifications/note'
import { click, find, openPage, pass, settle } from '~/core-components/test-components'
import { GONE } from '~/core-utilities/failures'
import { AGREED, bindToExit } from '~/core-utilities/misc'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import { showLostAnswers } from '~/forms/store/lost-answers'
import { type RouterState, stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { MainMenu } from './main-menu'

const { draw } = openPage()

/**
 * A `BehaviorSubject`, so whoever subscribes gets a first value at once. The value carries
 * nothing; it just says that the member changed.
 */
const changes$ = new BehaviorSubject(null)
const ann = { displayName: 'Ann', $observe: () => changes$ }

const entry = (id: string) => ({ id, label: `Project ${id}` })
const state = (changes: object = {}) =>
  ({
    router: { currentState: { name: 'app.user-home' } } as RouterState,
    ...stateWith({ user: ann, organization: null, userProfile: null }),
    system: { showButton: false, size: 0, state: null },
    timers: { activeTimers: { list: {} } },
    forms: { [ANSWER_DRAFTS_NAME]: {} },
    ...changes,
  }) as unknown as RootState
/**
 * The recent items are kept by organization, so `o1` has to match the organization's `$id`. The
 * null in front stands for an entry without content, which the menu has to skip. `changes` come
 * last and win over all of it.
 */
const inOrganization = (changes: object = {}) =>
  state({
    model: { ...state().model, organization: { $id: 'o1', name: 'Orlin' } },
    userPrefs: {
      lastAccessedProjects: { o1: [null, entry('p1'), entry('p2')] },
      lastAccessedAssets: {},
    },
    ...changes,
  })

const open = async (first: RootState, props: Parameters<typeof MainMenu>[0] = {}) => {
  // No real reducer runs here. `test/SHOW` replaces the whole state, and other actions leave it as
  // it is, so a click shows up in `actions` but does not move the menu on.
  const store = buildTestStore(
    (current: RootState = first, { type, payload }: ReduxAction) =>
      type === 'test/SHOW' ? (payload as RootState) : current,
    [],
  )
  const render = (next = props) =>
    draw(
      <StoreProvider store={store as never}>
        <MainMenu {...next} />
      </StoreProvider>,
    )
  await render()
  return {
    actions: store.actions,
    render,
    show: (payload: RootState) => settle(() => store.dispatch({ type: 'test/SHOW', payload })),
  }
}

/**
 * Lists the visible ways in page order, with " *" after the current one and " -" after a disabled
 * one. Recent items carry the same base class and so are listed too; having no label element, they
 * give their own text.
 */
const ways = () =>
  [...document.querySelectorAll('.MainMenu__nav:not(.hide-elem), .MainMenu__settings')].map(
    (way) =>
      (way.querySelector('.MainMenu__nav__label') ?? way).textContent +
      (way.matches('.MainMenu__nav_current') ? ' *' : '') +
      (way.matches('.MainMenu__nav_disabled') ? ' -' : ''),
  )

// "Forms" is missing from the list because no permissions are passed.
it('closes the ways into an organization until there is one, and shows which way the member is on', async () => {
  await open(state())
  expect(ways()).toEqual([
    'Home *',
    'Chat',
    'Activity Feed',
    'Navigate to...',
    'Projects -',
    'Assets -',
    'Personnel -',
    'Calendar -',
    'Settings',
  ])
  expect(find('.MainMenu__header').textContent).toContain('OrlinProjectsAnn')
})

it('shows the new name of its member at once', async () => {
  await open(state())
  // The object stays the same and the store hears nothing, so the stream alone can bring the new
  // name to the page.
  ann.displayName = 'Ann Lee'
  await settle(() => changes$.next(null))
  expect(find('.MainMenu__header').textContent).toContain('Ann Lee')
})

it('leads into the current organization, and to what the member used there last', async () => {
  const { show } = await open(state(), { permissions: { canViewForms: true } })
  await show(inOrganization({ router: { currentState: { name: 'app.forms-editor' } } }))
  const recent = ['Projects', 'Project p1', 'Project p2']
  // The first four ways do not depend on the organization and are cut off. "Assets" has no items
  // below it, since its recent list is empty.
  expect(ways().slice(4)).toEqual([
    'Forms *',
    ...recent,
    'Assets',
    'Personnel',
    'Calendar',
    'Settings',
  ])
})

it('goes first and closes second; for a recent project it closes first', async () => {
  const order: unknown[] = []
  // Notes how many actions had been sent when the menu closed. Settings sends its one action and
  // then closes, which gives 1. The recent project closes while the count is still 1 and then
  // sends two more; closing last would have given 3.
  const onCloseMenu = vi.fn(() => order.push(actions.length))
  const { actions } = await open(inOrganization(), { onCloseMenu })
  await click('.MainMenu__settings')
  await click('.MainMenu__nav_recent')
  expect(actions).toEqual([
    stateGo('app.settings'),
    selectedProject('p1'),
    stateGo('app.projects.tasks', undefined, AGREED),
  ])
  expect(order).toEqual([1, 1])
})

it('chooses nothing while somebody would rather stay on a page with unsaved changes', async () => {
  const { actions } = await open(inOrganization())
  // Takes on whatever handler `bindToExit` passes to `$on`, so that the test can fire it by hand.
  // `$on` also returns this mock, where AngularJS would return the function that takes the
  // listener off.
  const end = vi.fn()
  const scope = {
    $isSuspended: () => false,
    $parent: null,
    $on: (_: string, go: () => void) => end.mockImplementation(go),
  }
  bindToExit(scope as never, () => true)
  // Answers the question about leaving with "no". The click must then send neither the choice of
  // the project nor the move to its page.
  vi.stubGlobal('confirm', () => false)
  await click('.MainMenu__nav_recent')
  expect(actions).toEqual([])
  // Fires the captured handler, as the scope's own event would, before the real `confirm` comes
  // back.
  end()
  vi.unstubAllGlobals()
})

it('marks what is unread', async () => {
  const { render } = await open(state(), { unseenPriority: true })
  const isMarked = () => document.querySelector('.MainMenu__nav__unread_show') !== null
  expect(isMarked()).toBe(true)
  await render({ unseenPriority: false })
  expect(isMarked()).toBe(false)
})

// A stopped timer is not counted, even with a start time. In the last row `a` is active, since 0
// is a valid start, `b` is paused for want of one, and `c` is left out. With nothing to count, the
// breakdown is absent and the link is hidden.
it.each([
  [{}, null],
  [{ a: { isStopped: true, startedAt: 1 } }, null],
  [{ a: { startedAt: 0 }, b: { startedAt: null }, c: { isStopped: true } }, '1 Active, 1 Paused'],
])('sums up the timers %j as %j', async (list, expected) => {
  await open(state({ timers: { activeTimers: { list } } }))
  expect(document.querySelector('.MenuTimer__breakdown')?.textContent ?? null).toBe(expected)
  expect(find('.MainMenu__timer').classList.contains('hide-elem')).toBe(expected === null)
})

// The button is absent until the store asks for it. "Working..." belongs to the progress state and
// goes with it, and a size of 1 takes the singular.
it('counts what runs, and opens the list of it', async () => {
  const onCloseMenu = vi.fn()
  const { show, actions } = await open(state(), { onCloseMenu })
  expect(document.querySelector('.NotificationPanelButton')).toBeNull()
  await show(state({ system: { showButton: true, size: 3, state: NoteState.PROGRESS } }))
  await pass(300)
  expect(find('.NotificationPanelButton > span').textContent).toBe('Working...3 Items')
  await show(state({ system: { showButton: true, size: 1, state: NoteState.ERROR } }))
  await pass(300)
  expect(find('.NotificationPanelButton > span').textContent).toBe('1 Item')
  await click('.NotificationPanelButton')
  expect(actions.at(-1)).toEqual(showPanel())
  expect(onCloseMenu).toHaveBeenCalledOnce()
})

it('leads from what waits on the device to answers whose form is deleted', async () => {
  const onCloseMenu = vi.fn()
  const { show, actions } = await open(state(), { onCloseMenu, waitingWork: '1 form waits' })
  expect(find('.MainMenu__waiting').querySelector('button')).toBeNull()
  // A draft refused with the code for something gone is what turns the plain words into a button.
  // The words themselves come in as a prop and stay the same.
  const lost = { record: {}, answers: {}, refusal: GONE.code }
  await show(state({ forms: { [ANSWER_DRAFTS_NAME]: { pull: lost } } }))
  await click('.MainMenu__waiting button')
  expect(actions.at(-1)).toEqual(showLostAnswers())
  expect(onCloseMenu).toHaveBeenCalledOnce()
})
