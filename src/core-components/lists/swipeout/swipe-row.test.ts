/*
 * Drives a swipe row in a drawn AngularJS template, and the focus watcher on bare elements. The
 * pan recognizer is mocked, so the tests call the row's own notices in place of a finger. Timers
 * are fake, which lets the closing delay pass at once, and the window width is stubbed to cross
 * the border between wide and narrow.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { type PanNotices, recognizePans } from '~/platform/pan-gesture'
import { watchFocus } from './swipe-listeners'
import { swipeRowModule } from './swipe-row'

vi.mock('~/platform/pan-gesture')

const template = `
  <swipe-row ng-repeat="form in forms">
    <a class="item" ng-click="open(form)">
      {{form}}
      <row-action p="Edit" title="{{form}} {{$index}}" ng-repeat="act in acts" ng-click="act(form)"></row-action>
    </a>
  </swipe-row>`

let pan: PanNotices
const open = vi.fn()
const act = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('innerWidth', 500)
  // A row of 500 px makes each button a fifth of it, 100 px, so the two actions of the template
  // open to 200 px.
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(500)
  vi.mocked(recognizePans).mockImplementation((_element, notices) => {
    pan = notices
    return vi.fn()
  })
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  document.body.innerHTML = ''
})

it('opens a row of a page template by a swipe, on narrow windows only', () => {
  const { draw, scope } = startLegacy([swipeRowModule])
  const host = draw(template, { forms: ['A'], acts: [act, () => {}], open })
  const [content, button] = [host.querySelector('a'), host.querySelector('swipe-buttons button')]
  expect([...host.querySelectorAll('button')].map((it) => it.title || it.textContent)).toEqual([
    'A 0',
    'A 1',
    'A 0',
    'A 1',
  ])
  // The pan ends past half of the 200 px of buttons (150 > 100), so the row goes on to -200 by
  // itself.
  const swipe = () => {
    pan.onStart()
    pan.onMove(-150)
    pan.onEnd(-150)
    return content?.style.transform
  }
  // At 700 px the start of the pan is swallowed, and a machine that isn't panning ignores the move
  // and the end.
  vi.stubGlobal('innerWidth', 700)
  expect(swipe()).toBe('')
  vi.stubGlobal('innerWidth', 500)
  expect(swipe()).toBe('translateX(-200px)')

  // The content is still shifted, so its capturing listener stops the click before ng-click hears
  // it.
  content?.click()
  expect(open).not.toHaveBeenCalled()
  // The click has to bubble: the element around the buttons listens for it and asks the row to
  // close, 250 ms later.
  button?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(act).toHaveBeenCalledExactlyOnceWith('A')
  vi.advanceTimersByTime(250)
  expect(content?.style.transform).toBe('')
  content?.click()
  expect(open).toHaveBeenCalledExactlyOnceWith('A')

  scope.$destroy()
  expect(vi.getTimerCount()).toBe(0)
})

it('does not take a window that comes back for the keyboard', () => {
  const pane = document.body.appendChild(document.createElement('div'))
  const button = pane.appendChild(document.createElement('button'))
  const notices = { onEnter: vi.fn(), onLeave: vi.fn() }
  watchFocus(pane, notices)
  button.focus()
  expect(notices.onEnter).toHaveBeenCalledOnce()
  // The window goes: its button loses the focus, and is still the one that has it in the page.
  button.dispatchEvent(new FocusEvent('focusout', { bubbles: true }))
  // The focusout before this found the button still active in the page, so this return is
  // swallowed.
  button.dispatchEvent(new FocusEvent('focusin', { bubbles: true }))
  expect([notices.onEnter, notices.onLeave].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  button.blur()
  expect(notices.onLeave).toHaveBeenCalledOnce()
})
