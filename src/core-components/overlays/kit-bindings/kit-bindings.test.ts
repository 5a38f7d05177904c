/*
 * Runs the context menu, popups and popovers in a real document, with the legacy modules started
 * once for all the tests. The helpers find buttons by their label and wait, since overlays come
 * and go asynchronously. `watch` records how a promise ended, so that a test can also assert that
 * it is still pending. Because the services are shared, each test has to leave no overlay behind
 * for the next.
 */
import angular from 'angular'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { rest, startKit, startLegacy, until } from '~/core-components/test-legacy'
import { openOverlay } from '~/platform/overlay-order'
import { registerStates } from '~/platform/pages/page-state'
import { kitBindingsModule, type MenuCommand } from '.'

/** Its page takes as long as a test wants. */
let showNextPage = () => {}
/**
 * The executor hands its resolver to `showNextPage`, so the transition to `next` stays pending
 * until a test calls that.
 */
const resolve = { code: () => new Promise<void>((done) => (showNextPage = done)) }
const pages = angular
  .module('test.pages', ['ui.router'])
  .config(registerStates({ name: 'next', resolve }, { name: 'other' })).name

startKit()
/**
 * Records what `$apply` reports, so a test can check an error that a command throws.
 */
const $exceptionHandler = vi.fn()
const { get, scope } = startLegacy([kitBindingsModule, pages], { $exceptionHandler })

const buttons = () => [...document.querySelectorAll<HTMLElement>('.action-sheet-button')]
const labels = () => buttons().map(({ textContent }) => textContent)
const closed = () => until(() => expect(buttons()).toEqual([]))
/**
 * Throws while the button is missing, so that `until` tries again. The click comes last, so a
 * failed attempt has tapped nothing.
 */
const tapOn = (selector: string) => (label: string) =>
  until(() => {
    const found = [...document.querySelectorAll<HTMLElement>(selector)]
    const button = found.find(({ textContent }) => textContent === label)
    if (!button) throw new Error(`There is no "${label}"`)
    button.click()
  })
const tap = tapOn('.action-sheet-button')
const answer = tapOn('.alert-button')
const isGone = (selector: string) =>
  until(() => expect(document.querySelector(selector)).toBeNull())
const press = (key: string) =>
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))

/** How a promise of the legacy layer ended, if it has. */
function watch(promise: PromiseLike<unknown>) {
  // A key appears only once the promise settles, so `'rejected' in outcome` tells a rejection
  // without a reason from a promise that is still pending.
  const outcome: { resolved?: unknown; rejected?: unknown } = {}
  promise.then(
    (value) => Object.assign(outcome, { resolved: value }),
    (reason) => Object.assign(outcome, { rejected: reason }),
  )
  return outcome
}

afterEach(async () => {
  // Also closes a menu that a failed test left open; with none active it does nothing.
  get('ContextMenuServiceImpl').cancel()
  await closed()
  document.body.replaceChildren()
})

describe('the context menu', () => {
  const command = (label: string, more: Partial<MenuCommand> = {}): MenuCommand => ({
    label,
    action: () => true,
    ...more,
  })
  // The title holds an expression and a tag on purpose: both must appear as typed.
  const show = (actions: (MenuCommand | null)[], cancelFunction?: () => void) =>
    watch(
      get('ContextMenuServiceImpl').show({
        titleText: 'Options: {{7*7}} <b>x</b>',
        cancelText: 'Cancel',
        actions,
        cancelFunction,
      }),
    )

  it('sets the first destructive command apart and loses none', async () => {
    // The null is dropped. Delete is the first important command and moves to the end, while Wipe,
    // the second, keeps its place among the plain ones.
    show([
      command('Delete', { important: true }),
      null,
      command('Edit'),
      command('Wipe', { important: true }),
    ])
    await until(() => expect(labels()).toEqual(['Edit', 'Wipe', 'Delete', 'Cancel']))
    expect(document.querySelector('.action-sheet-destructive')?.textContent).toBe('Delete')
    expect(document.querySelector('.action-sheet-title')?.textContent).toBe(
      'Options: {{7*7}} <b>x</b>',
    )
  })

  it('closes at once and follows what its command promises', async () => {
    const given = [{ id: 1 }]
    const context = { name: 'Roof' }
    let finish = (_value: string) => {}
    const action = vi.fn(function (this: unknown, _menu: unknown, copy: { id: number }) {
      copy.id = 2
      // Stays pending until `finish` is called, which separates the closing of the sheet from the
      // end of the command.
      return get('$q')((resolve) => {
        finish = resolve
      })
    })
    const outcome = show([command('Export', { action, context, arguments: given })])
    await tap('Export')
    expect(action.mock.contexts).toEqual([context])
    // The command set the id of its copy to 2; the caller's object must still have 1.
    expect(given).toEqual([{ id: 1 }])
    await closed()
    // The sheet is gone, yet the outcome is open because the command's promise is.
    expect(outcome).toEqual({})
    scope.$apply(() => finish('done'))
    expect(outcome).toEqual({ resolved: 'done' })
  })

  it('runs its command once, however often it is tapped', async () => {
    const action = vi.fn(() => true)
    show([command('Clone', { action })])
    const button = await until(() => {
      const [first] = buttons()
      if (!first) throw new Error('There is no menu yet')
      return first
    })
    // The three clicks come in one go, before the sheet has had time to leave the page.
    for (let tap = 0; tap < 3; tap += 1) button.click()
    await closed()
    expect(action).toHaveBeenCalledOnce()
  })

  it('fails with a false result, and with what its command throws', async () => {
    const refused = show([command('Edit', { action: () => 0 })])
    await tap('Edit')
    // The false value itself is the reason, not just the fact that it was false.
    expect(refused).toEqual({ rejected: 0 })
    await closed()

    const error = new Error('broken')
    const broken = show([
      command('Edit', {
        action() {
          throw error
        },
      }),
    ])
    await tap('Edit')
    await closed()
    // The error goes two ways: to the handler for reporting and to the caller as the rejection.
    expect($exceptionHandler).toHaveBeenCalledWith(error)
    expect(broken).toEqual({ rejected: error })
  })

  it('ends when another opens, also while it still slides in', async () => {
    const first = show([command('Old')])
    const second = show([command('New')])
    // `show` was called outside a digest, and promises of `$q` call back only in one.
    scope.$digest()
    expect(first).toEqual({ rejected: undefined })
    // `toEqual` treats an undefined property like a missing one, so the line above would also pass
    // for a pending menu.
    expect('rejected' in first).toBe(true)
    await until(() => expect(labels()).toEqual(['New', 'Cancel']))
    // Goes through the service rather than the menu object, and so reaches whichever menu is
    // active.
    scope.$apply(() => get('ContextMenuServiceImpl').hide(5))
    expect(second).toEqual({ resolved: 5 })
  })

  it.each([
    ['its cancel button', () => tap('Cancel')],
    ['Escape', () => press('Escape')],
    ['the back button', () => document.dispatchEvent(new Event('backbutton'))],
    [
      'the backdrop',
      () =>
        document
          .querySelector('ion-backdrop')
          ?.dispatchEvent(new CustomEvent('ionBackdropTap', { bubbles: true })),
    ],
  ])('is cancelled by %s, and only itself', async (_way, leave) => {
    const onDismiss = vi.fn()
    // Opened first, so it lies beneath the menu. Leaving the menu must neither dismiss it nor keep
    // it from being on top again.
    const dialog = openOverlay({ onDismiss })
    const cancelled = vi.fn()
    const outcome = show([command('Edit')], cancelled)
    await until(() => expect(labels()).toContain('Edit'))
    await leave()
    await closed()
    expect('rejected' in outcome).toBe(true)
    // A way out may pass through several events, but the caller must hear of it once.
    expect(cancelled).toHaveBeenCalledOnce()
    expect(onDismiss).not.toHaveBeenCalled()
    expect(dialog.isOnTop()).toBe(true)
    dialog.close()
  })
})

describe('a popup', () => {
  it('shows its body as markup without anything that runs, and never as a template', async () => {
    get('$popup').confirm({
      title: '{{7*7}} <b>x</b> onload=',
      template: '{{7*7}} &lt;b&gt;x&lt;/b&gt; onload= <i>sure</i><img src="x" onerror="alert(1)">',
    })
    const textOf = (selector: string) => document.querySelector(selector)?.textContent
    await until(() => expect(textOf('.alert-title')).toBe('{{7*7}} <b>x</b> onload='))
    // Only the `onerror` attribute is gone. The escaped tag, the braces and the words `onload=`
    // are harmless text and must survive.
    expect(document.querySelector('.alert-message')?.innerHTML).toBe(
      '{{7*7}} &lt;b&gt;x&lt;/b&gt; onload= <i>sure</i><img src="x">',
    )
    await answer('OK')
    await isGone('ion-alert')
  })

  it('asks an impatient user once, and gives the answer to the first tap alone', async () => {
    const ask = () => watch(get('$popup').confirm({ title: 'Delete the mast?' }))
    const asked = [ask(), ask(), ask()]
    await answer('OK')
    // The repeated questions resolve with undefined at once, without a popup of their own; the
    // tap's true goes to the first.
    expect(asked.map(({ resolved }) => resolved)).toEqual([true, undefined, undefined])
    await isGone('ion-alert')
    // The same question can be asked again once it is answered, as its entry is removed when the
    // promise settles.
    ask()
    await answer('Cancel')
    await isGone('ion-alert')
  })

  it('goes as cancelled with its page, which still answers while the next one loads', async () => {
    const arrival = get('$state').go('next')
    // Gets the transition going; it then waits for the page's `resolve`, and the popup opens in
    // the meantime.
    scope.$digest()
    const ask = () => watch(get('$popup').confirm({ title: 'Delete the mast?' }))
    const outcome = ask()
    await until(() => expect(document.querySelector('.alert-button')).not.toBeNull())
    showNextPage()
    await arrival
    await isGone('ion-alert')
    // Strict, because `toEqual` would accept an empty outcome as well, that is, a popup that never
    // ended.
    expect(outcome).toStrictEqual({ resolved: undefined })

    // Asks the same question on the new page, which works only if leaving the old page freed it.
    ask()
    await until(() => expect(document.querySelector('.alert-button')).not.toBeNull())
    await get('$state').go('other')
    await isGone('ion-alert')
  })

  it.each([
    ['Escape', () => press('Escape')],
    ['the back button', () => document.dispatchEvent(new Event('backbutton'))],
  ])('takes %s for "Cancel", and a tap beside it for nothing', async (_name, dismiss) => {
    const outcome = watch(get('$popup').confirm({ title: 'Sure?' }))
    await until(() => expect(document.querySelector('.alert-button')).not.toBeNull())
    document.querySelector<HTMLElement>('ion-alert ion-backdrop')?.click()
    // Gives a wrongly handled tap the time to show its effect before the outcome is checked.
    await rest()
    expect(outcome).toEqual({})
    dismiss()
    // False rather than undefined: the key runs the `onTap` of the Cancel button, while a page
    // that leaves gives no value.
    expect(outcome).toEqual({ resolved: false })
    await isGone('ion-alert')
  })
})

it('shows a popover again with the same content, which follows its scope', async () => {
  // The value looks like an expression, to show that it is displayed and not evaluated.
  const own = Object.assign(scope.$new(), { name: '{{7*7}}' })
  const popover = get('$popover').fromTemplate('<button ng-bind="name"></button>', { scope: own })
  const event = new MouseEvent('click')
  // Dispatching gives the event a target, as a real tap would.
  document.body.dispatchEvent(event)
  popover.show(event)
  const shown = () => document.querySelector('ion-popover button')
  await until(() => expect(shown()?.textContent).toBe('{{7*7}}'))
  const row = shown()
  press('Escape')
  await isGone('ion-popover')

  // Changed while the popover is closed and without a digest; `show` schedules the one that brings
  // it to the page.
  Object.assign(own, { name: 'Phase 2' })
  popover.show(event)
  await until(() => expect(shown()?.textContent).toBe('Phase 2'))
  // The same element, so the content was moved into the new popover and not compiled again.
  expect(shown()).toBe(row)
  await popover.remove()
  expect(document.querySelector('ion-popover')).toBeNull()
})

it('leaves the focus to a dialog that opens above a popover', async () => {
  const popover = get('$popover').fromTemplate('<button>Phase 1</button>', { scope: scope.$new() })
  popover.show(new MouseEvent('click'))
  await until(() => expect(document.activeElement?.textContent).toBe('Phase 1'))
  // While the kit's class is on the popover, it does not pull the focus back into itself.
  const holdsFocus = () => !document.querySelector('ion-popover.ion-disable-focus-trap')
  const dialog = openOverlay()
  expect(holdsFocus()).toBe(false)
  dialog.close()
  expect(holdsFocus()).toBe(true)
  await popover.remove()
})
