/*
 * Takes the focused control out of a small page in several ways and checks where the focus lands.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { keepFocus } from './keep-focus'

// Once for the whole run, as its listeners on the document and its observer on the body are never
// taken off.
beforeAll(keepFocus)
// Nothing has the keyboard any more when the page of the test goes.
afterAll(() => void document.dispatchEvent(new FocusEvent('focusin')))

const PAGE = `
  <div class="ion-page">
    <h1>Tasks</h1>
    <ul>
      <li id="a"><button>A</button></li>
      <li id="b"><button>B</button></li>
      <li id="c"><input /><button>C</button></li>
    </ul>
  </div>
  <div id="dialog" role="dialog"><button>Delete</button></div>`

const find = (selector: string) => document.querySelector(selector) as HTMLElement

// Without row B the next button is C, and its input is passed over. Without row C nothing follows,
// so the last button before it, B, is taken. A sorted row is still usable and gets the focus back
// itself.
it.each([
  ['a row goes', '#b button', () => find('#b').remove(), 'C'],
  ['the last row goes', '#c button', () => find('#c').remove(), 'B'],
  [
    'a button gives way to another',
    '#a button',
    () => find('#a').replaceChildren(find('#c button')),
    'C',
  ],
  ['the rows are sorted anew', '#a button', () => find('ul').append(find('#a')), 'A'],
  [
    'a dialog goes, and what opened it went before',
    '#dialog button',
    () => find('#dialog').remove(),
    'Tasks',
  ],
  ['all rows go, and nothing is left to press', '#a button', () => find('ul').remove(), 'Tasks'],
])('when %s, the keyboard goes on nearby', async (_what, place, change, next) => {
  document.body.innerHTML = PAGE
  find(place).focus()
  change()
  // The focus is lost at first, since `keepFocus` waits 100 ms before it acts; hence the polling
  // below.
  expect(document.activeElement).toBe(document.body)
  await expect.poll(() => document.activeElement?.textContent).toBe(next)
})
