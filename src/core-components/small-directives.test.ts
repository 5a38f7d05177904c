/*
 * Checks small AngularJS attributes in compiled templates, by sending DOM events and looking at
 * the calls, focus and classes that follow. One injector and one scope serve the whole file:
 * draw() assigns its values onto that same scope, so names such as act stay there until a later
 * test overwrites them. Only the page is emptied after each test. Effects that come after the
 * digest, such as focus and counting, are awaited with until().
 */
import angular from 'angular'
import { Subject } from 'rxjs'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import { hasBegunWork } from '~/core-utilities/begun-work'
import { directivesModule } from './small-directives'

const { draw, scope, get } = startLegacy([directivesModule])

afterEach(() => document.body.replaceChildren())

describe('keys', () => {
  // dispatchEvent gives false once a cancelable event has had its default prevented, so press is
  // true when the directive took the key for itself.
  const press = (target: Element, type: string, init: KeyboardEventInit) =>
    !target.dispatchEvent(new KeyboardEvent(type, { cancelable: true, ...init }))

  // For ng-backspace the result of the expression decides: true suppresses the default, while 1,
  // though truthy, does not. Enter and the arrows suppress it even after undefined, and ng-delete
  // leaves it.
  it.each([
    ['ng-enter', 'Enter', undefined, true],
    ['ng-up-arrow', 'ArrowUp', undefined, true],
    ['ng-down-arrow', 'ArrowDown', undefined, true],
    ['ng-backspace', 'Backspace', true, true],
    ['ng-backspace', 'Backspace', 1, false],
    ['ng-delete', 'Delete', undefined, false],
  ])('%s answers %s, and after %j takes its default: %s', (name, key, result, isTaken) => {
    const act = vi.fn(() => result)
    const input = draw(`<input ${name}="act()">`, { act }).querySelector('input') as HTMLElement
    expect(press(input, 'keydown', { key })).toBe(isTaken)
    expect(act).toHaveBeenCalledOnce()
  })

  it('are not mistaken for the signs that share their codes', () => {
    const act = vi.fn()
    const input = draw('<input ng-down-arrow="act()" ng-delete="act()">', { act }).firstElementChild
    // In a keypress the code is that of the character: 40 is '(' there but the down arrow in a
    // keydown, and 46 is '.' there but Delete.
    for (const [key, keyCode] of [
      ['(', 40],
      ['.', 46],
    ] as const)
      press(input as HTMLElement, 'keypress', { key, keyCode })
    // While text is being composed the arrow belongs to the input method, so it must not act.
    press(input as HTMLElement, 'keydown', { key: 'ArrowDown', isComposing: true })
    expect(act).not.toHaveBeenCalled()
  })
})

it('takes the focus each time that it is wanted', async () => {
  const input = draw('<input ng-apply-focus="isNew"><button></button>', { isNew: true })
    .firstElementChild as HTMLElement
  const focused = vi.spyOn(input, 'focus')
  await until(() => expect(focused).toHaveBeenCalledOnce())
  input.blur()
  // The value has to leave true and come back, as setting true over true gives a watch nothing to
  // see. Both changes together lead to one more focus.
  scope.$apply('isNew = 1')
  scope.$apply('isNew = true')
  await until(() => expect(focused).toHaveBeenCalledTimes(2))
})

it('leaves the focus where it is last wanted, though the expression follows it', async () => {
  const line = (at: number) => `<input ng-focus="at = ${at}" ng-apply-focus="at === ${at}">`
  const lines = draw(line(0) + line(1), {}).children
  const moves = vi.fn()
  lines[0]?.parentElement?.addEventListener('focusin', ({ target }) => moves(target))
  // On a slow device the second is wanted before the first one has it.
  scope.$apply('at = 0')
  scope.$apply('at = 1')
  await until(() => expect(document.activeElement).toBe(lines[1]))
  // Leaves time for a late focus on the first line, which moves would then record.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(moves.mock.calls).toEqual([[lines[1]]])
})

it('tells of what was entered into a page, unless it was a search', () => {
  const page = draw('<input type="search" ng-model="query"><input ng-model="note">', {})
  const enter = (input: Element | null, value = 'Mast') => {
    Object.assign(input as HTMLInputElement, { value })
    input?.dispatchEvent(new Event('input'))
    return hasBegunWork()
  }
  expect([enter(page.firstElementChild), enter(page.lastElementChild)]).toEqual([false, true])
  // Emptying the note takes the begun work back, and filling it again brings it back.
  expect([enter(page.lastElementChild, ''), enter(page.lastElementChild)]).toEqual([false, true])
  // Removal through angular.element fires $destroy on the elements, which lets directives clean
  // up; the plain replaceChildren after each test does not.
  angular.element(page).remove()
  expect(hasBegunWork()).toBe(false)
})

it('edits by the right edge of a box, while that is allowed', () => {
  const edit = vi.fn()
  const box = draw('<p on-edit="edit($event.type)" can-edit="{{can}}"></p>', { edit, can: false })
    .firstElementChild as HTMLElement
  // The width is given by hand. With 300, a click at 250 falls outside the edge and one at 270
  // within it.
  Object.defineProperty(box, 'offsetWidth', { value: 300 })
  const click = (offsetX: number) =>
    box.dispatchEvent(Object.defineProperty(new Event('click'), 'offsetX', { value: offsetX }))
  // This is within the edge too, but can-edit is still false, so only the click at 270 may get
  // through.
  click(290)
  scope.$apply('can = true')
  click(250)
  click(270)
  expect([edit.mock.calls, box.className]).toEqual([
    [['click']],
    expect.stringContaining('edit-on-hover'),
  ])
  scope.$apply('can = false')
  click(290)
  expect(edit).toHaveBeenCalledOnce()
})

it('follows a stream as long as the scope lives', () => {
  const stream = new Subject<number>()
  // An isolated scope does not inherit what is set on the root scope itself, so this also shows
  // that $subscribeOnScope reaches such scopes. Destroying it leaves the shared scope alive.
  const isolated = get('$rootScope').$new(true)
  const next = vi.fn()
  isolated.$subscribeOnScope(stream, next)
  isolated.$subscribeOnScope(stream, { next })
  stream.next(1)
  isolated.$destroy()
  stream.next(2)
  expect(next.mock.calls).toEqual([[1], [1]])
  expect(() => scope.$subscribeOnScope(stream, null as never)).toThrow('expects a Function')
})

it('tells when the last of a list is there', () => {
  const done = vi.fn()
  draw('<p ng-repeat="n in list" on-repeat-rendered="done(n)"></p>', { done, list: [1, 2] })
  // At first 2 is the last row. ng-repeat keeps the rows of 1 and 2, so only the new last one, 3,
  // is reported.
  scope.$apply('list = [1, 2, 3]')
  expect(done.mock.calls).toEqual([[2], [3]])
})

it('lets a row be pressed, but not by what is pressed in it', () => {
  const open = vi.fn()
  const act = vi.fn()
  const host = draw(
    '<div on-press="open(row, $event)"><b>Row</b><button ng-click="act()">Act</button></div>',
    { row: 'A', open, act },
  )
  const row = host.firstElementChild as HTMLElement
  row.querySelector('b')?.click()
  row.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  expect(open.mock.calls).toEqual([
    ['A', expect.any(Event)],
    ['A', expect.any(Event)],
  ])
  const button = row.querySelector('button')
  button?.click()
  // It has to bubble, or the row would not hear it and the check would prove nothing. A dispatched
  // keydown does not click the button, so act stays at one call.
  button?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  expect([open.mock.calls.length, act.mock.calls.length]).toEqual([2, 1])
})

it('counts up to a number, and falls back to none at once', async () => {
  const host = draw(
    `<b count-up ng-model="total" cu-duration="0.01"></b>
      <i count-up-bar ng-model="share" cu-duration="0.01" cu-direction="height"></i>`,
    { total: 1200, share: 30 },
  )
  const [number, bar] = host.children
  await until(() => expect(number?.textContent).toBe('1,200'))
  await until(() => expect(bar?.getAttribute('style')).toBe('height: 30%;'))
  scope.$apply('total = 0')
  // There is no wait here: the fall to 0 must be done within the digest.
  expect(number?.textContent).toBe('0')
})
