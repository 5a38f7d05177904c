/*
 * Gives React tests a page to draw on, user gestures to send and a clock that moves only when
 * told. Gestures, draw and resize all go through settle, which acts inside React's act and moves
 * the fake timers on, so their promises must be awaited before the page is checked. openPage and
 * openMeasuredPage register hooks, so call one of them where tests are declared, not within a
 * test.
 */
import { act, type ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, vi } from 'vitest'
import { I18nComponent } from '~/core-utilities/i18n'
import { english } from '~/i18n/en'
import type { TranslateService } from '~/platform/translation'
import { formatMessage } from '~/platform/translation/message-format'

/**
 * An unknown key is shown in place of its message. loaded$ gives its value on subscribing, so
 * nothing has to wait for texts.
 */
const translate = {
  text: (key: keyof typeof english, params?: object) => formatMessage(english[key] ?? key, params),
  loaded$: new BehaviorSubject<void>(undefined),
  isReady: () => true,
}

/** For tests: does something, lets time pass and draws what came of it. */
export const settle = (action: () => unknown, duration = 0) =>
  act(async () => {
    action()
    // Even with 0 ms this runs the timers that are due and lets promises that wait go on.
    await vi.advanceTimersByTimeAsync(duration)
  })

export const pass = (duration = 0) => settle(() => {}, duration)

export const find = (selector: string) => {
  const element = document.querySelector<HTMLElement>(selector)
  if (!element) throw new Error(`Nothing on the page matches ${selector}`)
  return element
}

export const send = (target: string | Element, event: Event) =>
  settle(() => (typeof target === 'string' ? find(target) : target).dispatchEvent(event))

/**
 * React listens at the root of its tree, so an event that does not bubble would not reach the
 * handlers.
 */
export const click = (target: string | Element) =>
  send(target, new MouseEvent('click', { bubbles: true, cancelable: true }))

export const press = (target: string | Element, key: string) =>
  send(target, new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))

/** Writes as a user does: React hears only of changes that it did not make itself. */
export const type = (selector: string, text: string) =>
  settle(() => {
    const field = find(selector) as HTMLInputElement
    // React tracks the value by a setter on the field itself. Assigning field.value would pass
    // through it, and the input event would then seem to bring nothing new; the prototype's setter
    // goes round it.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text)
    field.dispatchEvent(new Event('input', { bubbles: true }))
  })

/** Gives each test of a file a page of its own to draw on in English, and its own time. */
export function openPage() {
  let root: Root
  beforeEach(() => {
    Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
    I18nComponent.dependencies = { $translate: translate as unknown as TranslateService }
    vi.useFakeTimers()
    root = createRoot(document.body.appendChild(document.createElement('main')))
  })
  afterEach(async () => {
    // The unmount comes while the timers are still fake, since settle advances them. After clear()
    // it does nothing more.
    await settle(() => root.unmount())
    document.body.replaceChildren()
    vi.useRealTimers()
  })
  return {
    draw: (element: ReactNode) => settle(() => root.render(element)),
    clear: () => settle(() => root.unmount()),
  }
}

type Sizes = Partial<Record<'clientHeight' | 'offsetHeight' | 'scrollHeight' | 'scrollTop', number>>

/** For tests of what reads sizes: a page without a layout is told them, and tells its observers. */
export function openMeasuredPage() {
  const observers = new Set<() => void>()
  beforeEach(() => {
    vi.stubGlobal(
      'ResizeObserver',
      class {
        constructor(private readonly report: () => void) {}
        observe() {
          // The observed element is not kept: a resize tells every observer, and without entries,
          // so the tested code has to read the sizes itself.
          observers.add(this.report)
        }
        disconnect() {
          observers.delete(this.report)
        }
      },
    )
  })
  afterEach(() => {
    vi.unstubAllGlobals()
  })
  document.elementsFromPoint ??= () => []
  return {
    ...openPage(),
    resize: (sizes: Record<string, Sizes>) =>
      settle(() => {
        // The sizes become properties of the element itself: writable, so that code can still set
        // scrollTop, and configurable, so that a later resize can define them anew.
        for (const [selector, given] of Object.entries(sizes))
          for (const [name, value] of Object.entries(given))
            Object.defineProperty(find(selector), name, {
              value,
              configurable: true,
              writable: true,
            })
        // The observers are told only after all sizes are set, so none reads a mix of old and new.
        for (const report of observers) report()
      }),
  }
}
