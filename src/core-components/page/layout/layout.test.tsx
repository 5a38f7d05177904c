/*
 * Checks the wrappers that hand sizes, time and media matches to a component. Each test wraps
 * `Shown`, which prints its properties as JSON, and reads them back with `shown`, so an assertion
 * covers exactly what the wrapper passed down. Sizes are written to the window or the parent
 * element first, then an event and some passing time let the wrapper take them up.
 */
import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { find, openMeasuredPage, pass, settle } from '~/core-components/test-components'
import { platform } from '~/core-utilities/device-services/device'
import {
  Clock,
  createDimensionObserver,
  IonKeyboardAttach,
  MatchMediaHOC,
  responsiveContent,
  screenHeight,
  withAvailableWidth,
} from '.'

const { draw, clear, resize } = openMeasuredPage()

/**
 * JSON leaves out undefined values, so a width that is not known yet would be missing here rather
 * than null.
 */
const Shown = (props: object) => JSON.stringify(props)
const shown = () => JSON.parse(find('main').textContent)

/**
 * The sizes must be in place before the event, since listeners read them from the window.
 */
const resizeWindow = (innerWidth: number, innerHeight = 700) =>
  settle(() => {
    Object.assign(window, { innerWidth, innerHeight })
    window.dispatchEvent(new Event('resize'))
  })

// Sizes are assigned, not mocked, so restoring the mocks does not bring them back.
beforeEach(() => {
  vi.restoreAllMocks()
  Object.assign(window, { innerWidth: 1000, innerHeight: 700 })
})

it('a clock counts its periods, and stops with its component', async () => {
  const Ticking = Clock(Shown, 1000)
  await draw(<Ticking />)
  expect(shown()).toEqual({ clock: -1 })
  // The interval ticks at 1000 ms with 0 and at 2000 ms with 1; the extra millisecond lets the
  // asynchronous scheduler deliver the second.
  await pass(2001)
  expect(shown()).toEqual({ clock: 1 })
  // The owner's properties are spread after the clock's, so 7 covers the running count.
  await draw(<Ticking clock={7} />)
  expect(shown()).toEqual({ clock: 7 })
  await clear()
  expect(vi.getTimerCount()).toBe(0)
  expect(() => Clock(Shown, '1000' as never)).toThrow('Clock missing required period')
})

it('a component knows the room that its parent has, but not that of a page out of sight', async () => {
  const Measured = withAvailableWidth(Shown, { wrapperClassName: 'wrapper' })
  const show = () => draw(<Measured />)
  Object.defineProperty(find('main'), 'offsetWidth', { value: 400, configurable: true })
  await show()
  expect(shown()).toEqual({ availableWidth: 400, windowWidth: 1000 })
  // With a width of 0 the measuring returns before it stores anything, so the window's 1000 stays
  // too, although the window is now 600 wide.
  Object.defineProperty(find('main'), 'offsetWidth', { value: 0, configurable: true })
  await resizeWindow(600)
  await pass(100)
  expect(shown()).toEqual({ availableWidth: 400, windowWidth: 1000 })
  Object.defineProperty(find('main'), 'offsetWidth', { value: 300, configurable: true })
  // Measuring the parent again brings both values up to date, including the 600 passed over
  // before.
  await resize({})
  expect(shown()).toEqual({ availableWidth: 300, windowWidth: 600 })
})

it('a component knows the width of the window at the beginning and the end of its change', async () => {
  const Responsive = responsiveContent(Shown)
  await draw(<Responsive />)
  await resizeWindow(900)
  await resizeWindow(800)
  await resizeWindow(700)
  // The wrapper reads the width when its delay of 5 ms is over, not when the resize comes, so the
  // latest width, 700, is what shows.
  await pass(5)
  expect(shown()).toEqual({ viewWidth: 700 })
  await pass(100)
  await draw(<Responsive viewWidth={1} />)
  expect(shown()).toEqual({ viewWidth: 1 })
})

// On Android the height is measured in px and follows the window from 700 to 400; elsewhere it
// stays the CSS value and no resize is followed.
it.each([
  [true, [700, 400]],
  [false, ['100vh', '100vh']],
])('a screen is as high as a phone’s browser leaves it (%s)', async (isAndroid, heights) => {
  vi.spyOn(platform, 'isAndroid').mockReturnValue(isAndroid)
  const ScreenHigh = screenHeight(Shown)
  await draw(<ScreenHigh />)
  const { heightStyle } = shown()
  await resizeWindow(1000, 400)
  // Longer than the pause of 66 ms and the delay of 5 ms together.
  await pass(100)
  expect([heightStyle.height, shown().heightStyle.height]).toEqual(heights)
})

it('a component stays clear of the phone’s keyboard', async () => {
  const Attached = IonKeyboardAttach(Shown)
  await draw(<Attached keyboardHeight={80} />)
  expect(shown()).toEqual({ keyboardHeight: 80 })
  // Takes the component away, because the first height and the subscription are settled only when
  // it mounts.
  await draw(null)

  vi.spyOn(platform, 'isWebView').mockReturnValue(true)
  await draw(<Attached keyboardHeight={80} />)
  expect(shown()).toEqual({ keyboardHeight: 0 })
  // Two heights that differ, to show that the one in `detail` counts.
  const opened = Object.assign(new Event('keyboardDidShow'), {
    keyboardHeight: 0,
    detail: { keyboardHeight: 250 },
  })
  await settle(() => window.dispatchEvent(opened))
  expect(shown()).toEqual({ keyboardHeight: 250 })
  await settle(() => window.dispatchEvent(new Event('keyboardDidHide')))
  expect(shown()).toEqual({ keyboardHeight: 0 })
})

it('a component follows a media query, where there are any', async () => {
  // Without `matchMedia` the default, true, stands.
  const Matched = MatchMediaHOC(Shown, '(max-width: 900px)', true)
  await draw(<Matched />)
  expect(shown()).toEqual({ mediaQuery: true })
  await draw(null)

  const query = Object.assign(new EventTarget(), { matches: false })
  vi.stubGlobal('matchMedia', () => query)
  // The query's false wins over both the default and the owner's `mediaQuery`, which are true.
  await draw(<Matched mediaQuery />)
  expect(shown()).toEqual({ mediaQuery: false })
  // The wrapper reads `matches` from the query and not from the event, so it has to change first.
  query.matches = true
  await settle(() => query.dispatchEvent(new Event('change')))
  expect(shown()).toEqual({ mediaQuery: true })
})

it('a stream tells the sizes that matter, until its component goes', async () => {
  const props$ = new Subject()
  const { handler, stream } = createDimensionObserver(props$, { width: false })
  const told = vi.fn()
  stream.subscribe({ next: told, complete: () => told('end') })
  handler({ offsetHeight: 50, offsetWidth: 60 } as HTMLElement)
  // With `width: false` a new width alone tells nothing; the 500 arrives with the next change of
  // height, to 300.
  await resizeWindow(500)
  await pass(100)
  await resizeWindow(500, 300)
  await pass(100)
  props$.complete()
  const sizes = { availableHeight: 50, availableWidth: 60, windowHeight: 700, windowWidth: 1000 }
  expect(told.mock.calls.flat()).toEqual([
    { windowHeight: 700, windowWidth: 1000 },
    sizes,
    { ...sizes, windowHeight: 300, windowWidth: 500 },
    'end',
  ])
})
