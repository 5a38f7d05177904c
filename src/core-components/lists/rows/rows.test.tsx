/*
 * Draws rows, progress bars and dividers on a test page and checks what their handlers receive and
 * what they show. The mocks and the dependencies of `ListItem` are shared by the tests, so both
 * are reset before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { click, find, openPage, press, send } from '~/core-components/test-components'
import { ListDivider, ListItem, ProgressBar } from '.'

const { draw } = openPage()
const onClick = vi.fn()
const onAround = vi.fn()
/**
 * Handlers get an event object made by React, so only its having a `type` is compared.
 */
const event = expect.objectContaining({ type: expect.any(String) })

beforeEach(() => {
  vi.clearAllMocks()
  // The long press test puts a service in here, which later rows would otherwise pick up.
  ListItem.dependencies = {}
})

// Only undefined means that nothing is bound: null and 0 are still passed on after the event.
it.each([
  [undefined, [event]],
  [null, [event, null]],
  [0, [event, 0]],
])('a row with %j bound to it calls its handlers with that', async (bindParam, args) => {
  const onContextMenu = vi.fn()
  await draw(
    // biome-ignore lint/a11y: stands for a card
    <div onClick={onAround} onContextMenu={onAround}>
      <ListItem bindParam={bindParam} onClick={onClick} onContextMenu={onContextMenu} />
    </div>,
  )
  await click('.BaseListItem')
  await press('.BaseListItem', 'Enter')
  expect(onClick.mock.calls).toEqual([args, args])
  // Without `cancelable`, `defaultPrevented` would stay false whatever the row does; without
  // `bubbles`, React would not hear of the event.
  const menu = new MouseEvent('contextmenu', { bubbles: true, cancelable: true })
  await send('.BaseListItem', menu)
  expect(onContextMenu).toHaveBeenCalledExactlyOnceWith(...args)
  expect(menu.defaultPrevented).toBe(true)
  expect(onAround).not.toHaveBeenCalled()
})

// The key bubbles from the field to the row, which must tell it from a key of its own.
it('a key pressed in a field of a row does not press the row', async () => {
  await draw(
    <ListItem onClick={onClick}>
      <input />
    </ListItem>,
  )
  await press('input', 'Enter')
  expect(onClick).not.toHaveBeenCalled()
})

it('a row hands its touches to who finds long presses, where the platform does not', async () => {
  const touchStartHandler = vi.fn()
  // Set before drawing, because a row asks for its touch handlers just once, when it is first
  // rendered.
  ListItem.dependencies.contextMenuPolyfillService = {
    usePolyfill: () => true,
    getHandlers: () => ({ touchStartHandler, touchMoveHandler() {}, touchEndHandler() {} }),
  }
  await draw(<ListItem bindParam="t1" onContextMenu={onClick} />)
  await send('.BaseListItem', new Event('touchstart', { bubbles: true }))
  // The service gets a single object holding the row's handler; the row does not call that handler
  // on a touch.
  expect(touchStartHandler).toHaveBeenCalledExactlyOnceWith({
    event,
    bindParam: 't1',
    onContextMenu: onClick,
  })
})

// The width keeps the fraction of 45.9 while the words drop it.
it.each([
  [45.9, '45.9%', '45%'],
  [undefined, '0%', '0%'],
  [Number.NaN, '0%', '0%'],
])('a progress of %s fills %s and says %s', async (progress, width, count) => {
  await draw(<ProgressBar progress={progress} />)
  expect(find('.ProgressBar__bar').style.width).toBe(width)
  expect(find('.ProgressBar').textContent).toBe(count)
})

it('a divider tells whether its section is hidden', async () => {
  const show = (isToggled: boolean) =>
    draw(
      <ListDivider
        label="Tasks"
        showFilter
        isToggled={isToggled}
        iconShowTitle="Show"
        iconHideTitle="Hide"
        bindParam="tasks"
        onClickToggle={onClick}
      />,
    )
  await show(true)
  expect([find('button').textContent, find('button').title]).toEqual(['+', 'Show'])
  await show(false)
  expect([find('button').textContent, find('button').title]).toEqual(['—', 'Hide'])
  // The section counts as shown at this point; a press only reports to the caller, who holds
  // `isToggled`.
  await click('button')
  expect(onClick).toHaveBeenCalledExactlyOnceWith(event, 'tasks')
})
