/*
 * Drives a real manager through dialogs drawn into the test document and checks what its
 * subscribers are told. Each manager test gets a fresh manager under a fake clock. The open helper
 * subscribes to create(), which opens the dialog and sends its result or cancel reason to one
 * shared mock. Tests then act by click, key or route change, move the clock past the fade, and
 * look at the mock and at the number of backdrops. The last test needs no drawing and checks the
 * stack alone.
 */
import { Subscription } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openOverlay } from '~/platform/overlay-order'
import { type ModalBodyProps, ModalHOC } from './modal-hoc'
import type { ModalManager } from './modal-manager'
import { ModalStack } from './modal-stack'
import { IonicModal, ReactModal } from './modal-wrappers'
import { buildModalStore, click, page, pass, point, press, settle } from './test-modals'

/**
 * The error made here and the one a test expects are two objects; the matchers compare errors by
 * their content, so a new Error with the same message matches.
 */
const Question = ({ onSuccess, onCancel }: ModalBodyProps<string>) => (
  <>
    <button type="button" id="yes" onClick={() => onSuccess('yes')}>
      Sure?
    </button>
    <button type="button" id="fail" onClick={() => onCancel(new Error('broken'))}>
      !
    </button>
  </>
)
const Broken = () => {
  throw new Error('no name')
}
const QuestionModal = ModalHOC(ReactModal, Question)

describe('the modal manager', () => {
  let manager: ModalManager
  const outcome = vi.fn()
  // Subscribing is what opens the dialog, so the subscription is handed back: ending it takes the
  // dialog away again without a result or a cancel.
  const open = async (component = QuestionModal, options = {}) => {
    const subscription = new Subscription()
    await settle(() =>
      subscription.add(
        manager.create(component, options).subscribe({
          next: (result) => outcome('result', result),
          error: (reason) => outcome('cancel', reason),
        }),
      ),
    )
    await pass()
    return subscription
  }
  // Both wrappers draw one backdrop per dialog, so this counts dialogs in the whole document,
  // whichever manager drew them.
  const count = () => document.querySelectorAll('.modal-backdrop').length

  // The clock is faked before the store is built, so that timers and dialog keys run on it from
  // the start. The mock outlives a test and would otherwise still hold the cancels of the last
  // cleanup.
  beforeEach(async () => {
    vi.useFakeTimers()
    outcome.mockClear()
    manager = (await buildModalStore(() => ({}), [])).modalManager
  })
  // A manager appends its host to the body, and count() searches the whole document, so a dialog
  // left open could be counted by the next test. Closing comes before the real clock returns,
  // while the dialogs' timers are still fake.
  afterEach(async () => {
    await settle(() => manager.closeAll())
    vi.useRealTimers()
  })

  // The second click falls into the fade and must not give a second result. At 299 ms nothing has
  // been told; the 300th brings the single call.
  it('opens a dialog, and gives its result once it has faded out', async () => {
    await open()
    expect(page()).toContain('Sure?')
    await click('#yes')
    await click('#yes')
    await pass(299)
    expect(outcome).not.toHaveBeenCalled()
    await pass(1)
    expect(outcome).toHaveBeenCalledExactlyOnceWith('result', 'yes')
    expect(count()).toBe(0)
  })

  // Escape and a tap give no reason, so the error arrives as undefined; a failure passes its own
  // error through.
  it.each([
    ['Escape', () => press('Escape'), undefined],
    ['a tap beside it', () => click('.modal-backdrop'), undefined],
    ['its own failure', () => click('#fail'), new Error('broken')],
  ])('cancels a dialog by %s', async (_name, cancel, reason) => {
    await open()
    await cancel()
    await pass(300)
    expect(outcome).toHaveBeenCalledExactlyOnceWith('cancel', reason)
  })

  it('keeps a dialog open that does not take these ways out', async () => {
    await open(QuestionModal, { backdropClickToClose: false, hardwareBackButtonClose: false })
    await press('Escape')
    await click('.modal-backdrop')
    await pass(300)
    expect(count()).toBe(1)
  })

  // The menu is an overlay without a dialog. While it is on top, Escape leaves both dialogs; once
  // it is closed, the same key takes the count from 2 to 1.
  it('closes only the newest dialog by Escape, and none below a menu of another layer', async () => {
    await open()
    await open()
    const menu = openOverlay()
    await press('Escape')
    await pass(300)
    expect(count()).toBe(2)
    menu.close()
    await press('Escape')
    await pass(300)
    expect(count()).toBe(1)
  })

  // A browser sends the click to the common ancestor when press and release hit different
  // elements, here the backdrop. Where the press began has to decide.
  it('does not take text that is marked across the edge for a tap beside the dialog', async () => {
    await open()
    await point('pointerdown', '#yes')
    await click('.modal-backdrop')
    await pass(300)
    expect(count()).toBe(1)
  })

  // The manager calls onCancel of the record directly, past the fade, so the clock need not move
  // before the count drops from 2 to 1.
  it('cancels on a route change all dialogs but those that stay, at once', async () => {
    await open()
    await open(QuestionModal, { keepOpenOnNav: true })
    await settle(() => manager.closeAllOnNav())
    expect(outcome).toHaveBeenCalledExactlyOnceWith('cancel', undefined)
    expect(count()).toBe(1)
  })

  // Closing removes every record with the given key, so a shared key would take both dialogs. If
  // the clock reads 1000 at both openings, the keys become 1000 and 1001.
  it('removes a dialog whose subscriber leaves, and each of two dialogs of one moment by itself', async () => {
    const first = await open()
    await open()
    const [lower, upper] = manager.modals.stack
    expect(lower?.key).not.toBe(upper?.key)
    await settle(() => first.unsubscribe())
    expect(manager.modals.stack).toEqual([upper])
  })

  // React logs an error even when a boundary catches it, hence the muted console. Without the
  // boundary the error would unmount the manager's whole root, and the second dialog could not
  // appear.
  it('cancels a dialog that cannot be drawn, and still shows the next one', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    await open(ModalHOC(ReactModal, Broken))
    expect(outcome).toHaveBeenCalledWith('cancel', new Error('no name'))
    await open()
    expect(page()).toContain('Sure?')
  })

  // The opener has to hold the focus before the dialog opens, since that is the element it must
  // return to. Focusing a button of the page below stands for focus that gets out by other means
  // than Tab.
  it('moves the focus into the dialog, holds it there, and gives it back', async () => {
    const opener = document.body.appendChild(document.createElement('button'))
    opener.focus()
    await open()
    const dialog = document.querySelector('[role=dialog][aria-modal=true]')
    expect(dialog?.contains(document.activeElement)).toBe(true)
    await press('Tab')
    expect(document.activeElement?.id).toBe('yes')
    const pageBelow = document.body.appendChild(document.createElement('button'))
    pageBelow.focus()
    expect(document.activeElement?.id).toBe('yes')
    await press('Escape')
    await pass(300)
    expect(document.activeElement).toBe(opener)
  })

  // The first check needs the exact class list, so it holds just while less than ENTER_DELAY has
  // passed since the drawing. Moving on by 50 ms reaches that delay.
  it('lets the frame of the legacy markup enter a moment after it was drawn', async () => {
    await open(ModalHOC(IonicModal, Question), { modalProps: { modalClass: 'Big' } })
    const frame = document.querySelector('.modal')
    expect(frame?.className).toBe('Big slide-in-up modal ng-enter active')
    await pass(50)
    expect(frame?.className).toContain('ng-enter-active')
  })

  it('gives a promise too', async () => {
    let result: Promise<unknown> | undefined
    await settle(() => {
      result = manager.open(QuestionModal)
    })
    await click('#yes')
    await pass(300)
    await expect(result).resolves.toBe('yes')
  })
})

// Adding builds a new list, so the one taken before still has length 1. The top is found by key or
// by the record itself, and an empty stack has none, whatever key is asked for.
it('the stack keeps the lists that it handed out, and knows its top', () => {
  const stack = new ModalStack()
  const record = (key: number) => ({ key }) as never
  stack.add(record(1))
  const before = stack.stack
  stack.add(record(2))
  expect(before).toHaveLength(1)
  expect([1, 2, 3].map((key) => stack.isHighest(key))).toEqual([false, true, false])
  stack.remove(2)
  expect(stack.isHighest(before[0] as never)).toBe(true)
  stack.clear()
  expect(stack.isHighest(1)).toBe(false)
})
