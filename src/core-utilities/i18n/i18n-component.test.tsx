/*
 * Mounts components made by I18nComponent in a detached container and compares the text they
 * render. A small fake of the translation service formats entries of `texts`, and emitting on
 * `loaded$` plays the arrival of a language file. The clock is fake, so the 300 ms throttling of
 * property changes moves only when a test advances it. Service, texts and React root are made anew
 * before each test, while the container and the `text` mock are shared.
 */
import { act } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { english } from '~/i18n/en'
import type { TranslateService } from '~/platform/translation'
import { formatMessage } from '~/platform/translation/message-format'
import { I18nComponent, I18nMessage } from '.'

let texts: Record<string, string>
let loaded$: BehaviorSubject<void>
let root: Root
const container = document.createElement('div')
const text = vi.fn((key: string, params?: object) => formatMessage(texts[key] ?? key, params))
const show = (element: React.ReactNode) => act(() => root.render(element))

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.useFakeTimers()
  text.mockClear()
  // A copy, because one test overwrites an entry and the others need the English texts unchanged.
  texts = { ...english }
  // Needs a current value: combineLatest gives no texts until both the properties and this stream
  // have emitted.
  loaded$ = new BehaviorSubject<void>(undefined)
  root = createRoot(container)
  I18nComponent.dependencies = {
    $translate: { text, loaded$, isReady: () => true } as unknown as TranslateService,
  }
})
afterEach(async () => {
  await act(() => root.unmount())
  vi.useRealTimers()
})

interface Props {
  title: string
  count: string
  note: string | null
  first?: string
}
const View = ({ title, count, note, first = '' }: Props) => `${first}${title}|${count}|${note}`

const Translated = I18nComponent(View, [
  { code: 'default.save.label', prop: 'title' },
  {
    code: 'context.multi.count.label',
    prop: 'count',
    // The argument type makes `size` an outer property of Translated, while `count` is left out of
    // them.
    params: ({ size }: { size: number }) => ({ count: size }),
  },
  { prop: 'note', dynamic: ({ note }: { note?: string | { code: string } }) => note },
])

test('the first rendering has its texts; a function decides what is looked up', async () => {
  await show(<Translated first="> " size={1} note={{ code: 'default.no.label' }} />)
  expect(container.textContent).toBe('> Save|1 Item|No')
  // A new key mounts a new instance. The clock stands still, so in the old one the throttle would
  // hold back the texts for size 2.
  await show(<Translated key="other" size={2} note="As typed" />)
  expect(container.textContent).toBe('Save|2 Items|As typed')
  await show(<Translated key="third" size={2} note="" />)
  expect(container.textContent).toBe('Save|2 Items|null')
})

test('of ten quick changes the first shows at once and the last after 300 ms', async () => {
  await show(<Translated size={0} />)
  // Lets the window opened by the mount run out, so that size 1 passes at once.
  await act(() => vi.advanceTimersByTime(1000))
  text.mockClear()
  for (let size = 1; size <= 10; size += 1) {
    await show(<Translated size={size} />)
    await act(() => vi.advanceTimersByTime(10))
  }
  expect(container.textContent).toBe('Save|1 Item|null')
  // The window opened by size 1 lasts 300 ms and the loop took 100 of them, so size 10 comes out
  // here and sizes 2 to 9 are never looked up.
  await act(() => vi.advanceTimersByTime(300))
  expect(container.textContent).toBe('Save|10 Items|null')
  const counted = text.mock.calls.filter(([key]) => key === 'context.multi.count.label')
  expect(counted.map(([, params]) => params)).toEqual([{ count: 1 }, { count: 10 }])
})

test('a text that changes when its language file arrives shows in what stands already', async () => {
  await show(<I18nMessage message="default.save.label" />)
  texts['default.save.label'] = 'Keep'
  // The throttle sits on the properties alone, so this emission reaches the page without moving
  // the clock.
  await act(() => loaded$.next())
  expect(container.textContent).toBe('Keep')
})

test('a message follows its key', async () => {
  await show(<I18nMessage message="default.save.label" />)
  expect(container.textContent).toBe('Save')
  await act(() => vi.advanceTimersByTime(300))
  await show(<I18nMessage message="default.cancel.label" />)
  expect(container.textContent).toBe('Cancel')
})

test('without its service a component shows empty texts, and the texts once the service is there', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { $translate } = I18nComponent.dependencies
  I18nComponent.dependencies = {}
  await show(<I18nMessage message="default.save.label" />)
  expect(container.textContent).toBe('')
  I18nComponent.dependencies = { $translate }
  // The missing service is noticed on subscription; a later attempt reads `dependencies` again and
  // finds it.
  await act(() => vi.advanceTimersByTime(5000))
  expect(container.textContent).toBe('Save')
  expect(report).toHaveBeenCalledOnce()
  report.mockRestore()
})

test.each([
  [{ code: 'default.save.label', prop: 'title' }, 'messages must be an Array of Objects.'],
  [['default.save.label'], 'messages must be an Array of Objects.'],
  [[{ code: 'default.save.label' }], "Expected 'code' and 'prop' to be Strings"],
])('%j is refused when the component is made', (messages, reason) => {
  expect(() => I18nComponent(View, messages as never)).toThrow(reason)
})
