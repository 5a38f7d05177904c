/*
 * Feeds the running watcher faked keyboard events, toasts and element boxes, then reads back how
 * far the pane scrolled and what padding it got. The boxes of the fields are stubbed to shift with
 * scrollTop, so the expected sums follow from their numbers. The first test is one long sequence
 * whose parts build on the stubs and toasts set before them, so their order matters.
 */
import { expect, it, vi } from 'vitest'
import { platform } from '~/core-utilities/device-services'
import { toastHeight$ } from '~/core-utilities/toast'
import { keepFieldsInSight } from './keep-fields-in-sight'

/**
 * The watcher acts on an animation frame, so some time must pass before its effect can be read.
 */
const nextFrame = () => new Promise((resolve) => setTimeout(resolve, 50))
const tell = async (event: string, keyboardHeight = 0) => {
  window.dispatchEvent(Object.assign(new Event(event), { keyboardHeight }))
  await nextFrame()
}

it('scrolls a field clear of a phone’s keyboard, and gives the room back', async () => {
  vi.spyOn(platform, 'isWebView').mockReturnValue(true)
  vi.spyOn(platform, 'isAndroid').mockReturnValue(false)
  document.body.innerHTML =
    '<main class="Page__scroll"><input id="top"><input id="end"></main><input id="elsewhere">'
  const find = (id: string) => document.getElementById(id) as HTMLElement
  const page = document.querySelector('main') as HTMLElement
  for (const [id, bottom] of Object.entries({ top: 100, end: 700, elsewhere: 700 }))
    find(id).getBoundingClientRect = () =>
      ({
        right: 390,
        top: bottom - 40 - page.scrollTop,
        bottom: bottom - page.scrollTop,
      }) as DOMRect
  page.getBoundingClientRect = () => ({ top: 0, bottom: window.innerHeight }) as DOMRect
  const watching = keepFieldsInSight()
  const getPlace = () => [page.scrollTop, page.style.paddingBottom]

  find('top').focus()
  await tell('keyboardDidShow', 300)
  expect(getPlace()).toEqual([0, '300px'])
  // The keyboard stays open on the way to the next field.
  find('end').focus()
  await nextFrame()
  // The field ends at 700 and keeps a gap of 16. In a window 768 high the keyboard leaves 468, so
  // the page scrolls by 716 - 468 = 248.
  expect(getPlace()).toEqual([700 + 16 - (window.innerHeight - 300), '300px'])
  await tell('keyboardDidHide')
  expect(getPlace()[1]).toBe('')

  // In a dialog, which keeps clear of the keyboard by itself.
  page.scrollTop = 0
  // No scrolling pane surrounds this field, so the watcher falls back to scrollIntoView and pads
  // nothing.
  const scrollIntoView = vi.spyOn(find('elsewhere'), 'scrollIntoView')
  find('elsewhere').focus()
  await tell('keyboardDidShow', 300)
  expect(getPlace()).toEqual([0, ''])
  expect(scrollIntoView).toHaveBeenCalled()
  await tell('keyboardDidHide')

  find('end').focus()
  const toasts = document.body.appendChild(document.createElement('div'))
  toasts.className = 'ToastContainer'
  toasts.getBoundingClientRect = () => ({ top: 600, left: 0 }) as DOMRect
  toastHeight$.next(80)
  await nextFrame()
  expect(getPlace()).toEqual([700 + 16 - 600, ''])

  page.scrollTop = 0
  // The pane lies one window height too low, as while a dialog slides in. That offset is added to
  // the free space, so nothing counts as covered.
  const below = window.innerHeight
  const top = find('top')
  top.getBoundingClientRect = () =>
    ({ right: 390, top: below + 60, bottom: below + 100 }) as DOMRect
  page.getBoundingClientRect = () => ({ top: below, bottom: 2 * below }) as DOMRect
  top.focus()
  await nextFrame()
  expect(getPlace()).toEqual([0, ''])
  toastHeight$.next(0)

  find('end').focus()
  page.getBoundingClientRect = () => ({ top: 0, bottom: 500 }) as DOMRect
  // With neither keyboard nor toast, only a resize makes the watcher act.
  await tell('resize')
  expect(getPlace()).toEqual([700 + 16 - 500, ''])
  watching.unsubscribe()
  vi.restoreAllMocks()
})

it('leaves the name of a field out of sight where there is room for the field alone', async () => {
  document.body.innerHTML =
    '<div class="ModalContent"><label class="FormField">Name<input></label></div>'
  const place = (selector: string, start: number, end: number) => {
    const element = document.querySelector(selector) as HTMLElement
    element.getBoundingClientRect = () => {
      const scrolled = selector === '.ModalContent' ? 0 : pane.scrollTop
      return { right: 390, top: start - scrolled, bottom: end - scrolled } as DOMRect
    }
    Object.defineProperty(element, 'offsetHeight', { value: end - start })
    return element
  }
  const pane = place('.ModalContent', 44, 104)
  place('.FormField', 60, 133)
  place('input', 85, 133).focus()
  const watching = keepFieldsInSight()
  await tell('resize')
  // The label is 73 high and the pane 60, so only the input counts. Clearing it would take 133 +
  // 16 - 104 = 45, but the scroll stops at 41, where the tops meet.
  expect(pane.scrollTop).toBe(85 - 44)
  watching.unsubscribe()
})
