import '@uirouter/angularjs'
import angular from 'angular'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { BY_ITSELF } from '~/platform/router-store'
import { legacyModalsModule } from './legacy'
import { Modal } from './modal-frame'
import { type ModalBodyProps, ModalHOC, useUnsavedEntries } from './modal-hoc'
import { ReactModal } from './modal-wrappers'
import { buildModalStore, click, pass, press, settle } from './test-modals'
import { guardPages, injectQuestion } from './unsaved-entries'

let isEntered = true
const leave = vi.fn()
const show = vi.fn<() => Promise<boolean | undefined>>()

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
    scope.$on(
      '$destroy',
      addWorkPlace(() => isEntered),
    )
    Object.assign(scope, { cancel: () => $modal.cancel() })
  }
}

type Hook = (transition: object) => boolean | Promise<boolean>
let changePage: (options?: object) => boolean | Promise<boolean>
const $transitions = {
  onBefore(_: object, hook: Hook) {
    changePage = (options = {}) => hook({ redirectedFrom: () => null, options: () => options })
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

  it('holds its page until the member has answered, and what led away until it has gone', async () => {
    await start()
    show.mockResolvedValue(false)
    expect(await changePage({ source: 'url' })).toBe(false)
    const changed = vi.fn()
    Promise.resolve(changePage()).then(changed)
    await pass(1000)
    expect(changed).not.toHaveBeenCalled()
    await click('#cancel')
    await close()
    expect(changed).toHaveBeenCalledExactlyOnceWith(true)
    expect(show).toHaveBeenCalledTimes(2)
  })

  it('lets the way wait, without a question, that the app takes by itself', async () => {
    await start()
    const changed = vi.fn()
    Promise.resolve(changePage(BY_ITSELF)).then(changed)
    await pass(1000)
    expect([changed, show].map(({ mock }) => mock.calls.length)).toEqual([0, 0])
    await click('#cancel')
    await close()
    expect(changed).toHaveBeenCalledExactlyOnceWith(true)
  })
})
