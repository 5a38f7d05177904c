/*
 * Draws `Link` over a test store and checks where it leads, when it looks current and how it shows
 * a tap. Navigation is read from the actions that the store records, and the tap from the class
 * names while `pass` moves the time.
 */
import { expect, it, vi } from 'vitest'
import { click, find, openPage, pass, press } from '~/core-components/test-components'
import { stateGo } from '~/platform/router-store'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { Link, type LinkProps } from './link'

const { draw, clear } = openPage()

const on = (name: string) => ({ currentState: { name } })

/**
 * The array returned here goes on filling, so a test can read it after its clicks.
 */
const show = async (props: LinkProps) => {
  const store = buildTestStore(() => null, [])
  await draw(
    <StoreProvider store={store as never}>
      <Link activeClassName="current" {...props} />
    </StoreProvider>,
  )
  return store.actions
}
const classes = () => find('.Link').className

it('leads to its page first, then tells its owner, by mouse and by key', async () => {
  // `actions` is assigned further down, which works because the handler first runs on a click. By
  // then the navigation must already be recorded.
  const onClick = vi.fn(() => expect(actions).not.toHaveLength(0))
  const props = { to: 'app.forms', navState: on('app.home'), onClick, bindParam: null }
  const actions = await show(props)
  await click('.Link')
  await press('.Link', 'Enter')
  expect(actions).toEqual([stateGo('app.forms'), stateGo('app.forms')])
  // The last call came from the Enter key, yet its event is a click.
  expect(onClick).toHaveBeenLastCalledWith(expect.objectContaining({ type: 'click' }), null)
})

it('goes nowhere without a page, and passes on no parameter that it was not given', async () => {
  const onClick = vi.fn()
  const actions = await show({ onClick })
  await click('.Link')
  expect(actions).toEqual([])
  expect(onClick).toHaveBeenCalledExactlyOnceWith(expect.anything())
})

// States are compared by whole parts between the dots, so a longer name that merely begins alike
// does not match.
it.each([
  ['app.projects.tasks', 'app.projects.tasks', true],
  ['app.projects', 'app.projects.tasks', true],
  ['app.projects.tasks', 'app.projects.tasks-requirements', false],
])('a link to "%s" is current on "%s": %s', async (to, page, isCurrent) => {
  await show({ to, navState: on(page) })
  expect(find('.Link').getAttribute('aria-current')).toBe(isCurrent ? 'page' : null)
  expect(classes().includes('current')).toBe(isCurrent)
})

it('shows a tap for a moment, which further taps do not lengthen', async () => {
  await show({ to: 'app.forms', navState: on('app.home') })
  await click('.Link')
  // `current` shows although the page is another one, because the default tap class also makes the
  // link look active.
  expect(classes()).toBe('Link current Link_activated')
  await pass(60)
  // The first tap lasts 100 ms. This one at 60 ms does not restart it, so at 120 ms the mark is
  // gone.
  await click('.Link')
  await pass(60)
  expect(classes()).toBe('Link')
})

it('shows a tap in its own way, and leaves the page in the middle of it', async () => {
  // With a class of its own the tap no longer borrows the `current` look.
  await show({ to: 'app.forms', navState: on('app.home'), activatedClassName: 'pressed' })
  await click('.Link')
  expect(classes()).toBe('Link pressed')
  await clear()
  // Goes past the 100 ms of the tap, so a timer left behind would fire within the test.
  await pass(200)
})
