/*
 * Checks that a dialog with unsaved entries asks before it is dismissed and holds back a change of
 * page. The same cases run against a React dialog and an AngularJS one, so both open through
 * `open`, have a `#cancel` button and report their dismissal to `leave`. The router and the popup
 * are mocks: `hooks` keeps the registered transition hooks for `changePage` to call, and `show`
 * gives the user's answer.
 */
import '@uirouter/angularjs'
import angular from 'angular'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { PopupOptions } from '~/core-components/overlays/popup/popup-options'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { AGREED } from '~/core-utilities/misc'
import { BY_ITSELF } from '~/platform/router-store'
import { legacyModalsModule } from './legacy'
import { Modal } from './modal-frame'
import { type ModalBodyProps, ModalHOC, useUnsavedEntries } from './modal-hoc'
import { ReactModal } from './modal-wrappers'
import { buildModalStore, click, pass, press, settle } from './test-modals'
import { guardPages, injectQuestion, mayLeave } from './unsaved-entries'

/**
 * Read by both kinds of dialog, by the React body when it renders and by the AngularJS one when it
 * is asked. It has to be set before a dialog opens.
 */
let isEntered = true
const leave = vi.fn()
/**
 * Resolves to true for leaving, false for staying, and undefined when the question ended without
 * an answer.
 */
const show = vi.fn<(question: PopupOptions) => Promise<boolean | undefined>>()

const Body = ({ onCancel }: ModalBodyProps) => {
  useUnsavedEntries(isEntered)
  return (
    <Modal>
      <button type="button" id="cancel" onClick={() => onCancel()} />
    </Modal>
  )
}
const ReactDialog = ModalHOC(ReactModal, Body)

class LegacyController {
  static $inject = ['$scope', '$modal']
  constructor(scope: angular.IScope, $modal: { cancel(): void }) {
    // `addWorkPlace` returns the function that takes the entry off again, so the dialog stops
    // counting as unsaved work when its scope is destroyed.
    scope.$on(
      '$destroy',
      addWorkPlace(() => isEntered),
    )
    Object.assign(scope, { cancel: () => $modal.cancel() })
  }
}

type Answer = boolean | Promise<boolean>
type Hook = (transition: object) => Answer
/**
 * Holds one hook per moment, so a later registration for the same moment replaces the earlier.
 */
const hooks: Partial<Record<'begin' | 'arrive', Hook>> = {}
/** At its beginning, or once the page that it leads to has come. */
const changePage = (options: object = {}, moment: keyof typeof hooks = 'begin') =>
  hooks[moment]?.({ redirectedFrom: () => null, options: () => options })
/**
 * Gives a spy that is called once the change is decided. A test can thus see that a change is
 * still waiting, where awaiting it would hang.
 */
const follow = (change: Answer | undefined) => {
  const changed = vi.fn<(mayGoOn?: boolean) => void>()
  Promise.resolve(change).then(changed)
  return changed
}
const $transitions = {
  onBefore(_: object, hook: Hook) {
    hooks.begin = hook
  },
  onFinish(_: object, hook: Hook) {
    hooks.arrive = hook
  },
  onStart: () => () => {},
  onSuccess: () => () => {},
}
angular
  .module('test', [legacyModalsModule])
  .value('$rootElement', angular.element('<div>'))
  .value('$transitions', $transitions)
  .value('$popup', { show })
  .value('$translate', { text: String })
  .run(injectQuestion)
  .run(guardPages)

// Its clock is the one that it finds at the start.
vi.useFakeTimers()
const $injector = angular.injector(['ng', 'test'])
/**
 * AngularJS settles its promises in a digest, which nothing starts by itself here.
 */
const digest = () => $injector.get('$rootScope').$digest()

const open = {
  async component() {
    const { modalManager } = await buildModalStore(() => ({}), [])
    await settle(() => modalManager.create(ReactDialog).subscribe({ error: leave }))
  },
  async legacy() {
    const template = '<form-dialog><button id="cancel" ng-click="cancel()"></button></form-dialog>'
    $injector.get('$modal').show({ template, controller: LegacyController }).catch(leave)
    digest()
  },
}
const close = async () => {
  await pass(300)
  digest()
}

describe.each(['component', 'legacy'] as const)('a dialog of the %s layer', (layer) => {
  const start = async (hasEntries = true) => {
    vi.clearAllMocks()
    isEntered = hasEntries
    await open[layer]()
    await pass(50)
  }
  // Cancel goes without a question, so it clears away a dialog that a test left open. If none is
  // open, the click finds no target and does nothing.
  afterEach(async () => {
    await click('#cancel')
    await close()
  })

  it.each([
    ['Escape', () => press('Escape')],
    ['a tap beside it', () => click('.modal-backdrop')],
  ])('with entries asks before it goes by %s', async (_name, dismiss) => {
    await start()
    show.mockResolvedValueOnce(false)
    await dismiss()
    await close()
    expect(leave).not.toHaveBeenCalled()
    show.mockResolvedValueOnce(true)
    await dismiss()
    await close()
    expect(leave).toHaveBeenCalledOnce()
    // One question per attempt: the refusal is not remembered, and the second Escape or tap asks
    // again.
    expect(show).toHaveBeenCalledTimes(2)
  })

  it.each([
    ['by its own Cancel', () => click('#cancel'), true],
    ['without entries', () => press('Escape'), false],
  ])('goes at once %s', async (_name, dismiss, hasEntries) => {
    await start(hasEntries)
    await dismiss()
    await close()
    expect(leave).toHaveBeenCalledOnce()
    expect(show).not.toHaveBeenCalled()
    // In a moment's wait the page change before might still arrive.
    expect(changePage()).toBe(true)
  })

  it.each([
    ['begins', 'begin'],
    ['ends, as it was entered meanwhile,', 'arrive'],
  ] as const)(
    'asks when a change of page %s and takes the answer as final',
    async (_when, moment) => {
      await start()
      // The dialog stays open throughout, so a yes lets the page go without closing it, and the
      // next change asks anew.
      for (const answer of [false, true]) {
        show.mockResolvedValueOnce(answer)
        expect(await changePage({ source: 'url' }, moment)).toBe(answer)
      }
      expect(show).toHaveBeenCalledTimes(2)
    },
  )

  it('asks once on the way to a record, and then only of what has been entered since', async () => {
    await start()
    show.mockResolvedValueOnce(true)
    expect(await mayLeave()).toBe(true)
    expect([changePage(AGREED), changePage(AGREED, 'arrive')]).toEqual([true, true])
    // Counts as typing after the user agreed. The same change that passed at once a moment ago now
    // waits, and goes on when the dialog is cancelled, still with the one question from
    // `mayLeave`.
    document.body.dispatchEvent(new Event('input', { bubbles: true }))
    const changed = follow(changePage(AGREED, 'arrive'))
    await pass(1000)
    expect(changed).not.toHaveBeenCalled()
    await click('#cancel')
    await close()
    expect(changed).toHaveBeenCalledExactlyOnceWith(true)
    expect(show).toHaveBeenCalledOnce()
  })

  it('lets the way wait, without a question, that the app takes by itself', async () => {
    await start()
    const changed = follow(changePage(BY_ITSELF))
    await pass(1000)
    // After a second the change is undecided and nobody has been asked; closing the dialog is what
    // releases it.
    expect([changed, show].map(({ mock }) => mock.calls.length)).toEqual([0, 0])
    await click('#cancel')
    await close()
    expect(changed).toHaveBeenCalledExactlyOnceWith(true)
  })

  it('takes its question back when it has been saved meanwhile', async () => {
    await start()
    // Keeps the question open until `needsNoAnswer` settles, as a popup does that is withdrawn and
    // not answered.
    show.mockImplementation(async ({ needsNoAnswer }) => {
      await needsNoAnswer
      return undefined
    })
    await press('Escape')
    const changed = follow(changePage())
    await pass(1000)
    expect(changed).not.toHaveBeenCalled()
    await click('#cancel')
    await close()
    expect(changed).toHaveBeenCalledExactlyOnceWith(true)
    // Escape and the change of page share one question, and the dialog reports its end once,
    // though both were waiting for it.
    expect([leave, show].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
  })
})
