import { useEffect, useRef } from 'react'

const LIST = '.rbc-overlay'

/** Between it and the edges of the window, in px. */
const MARGIN = 8

/** The calendar widget closes the list for nothing but a press beside it. */
export const closeFullDay = () => document.dispatchEvent(new MouseEvent('mousedown'))

/** The widget places it by an edge of its day, whatever room there is on the other side. */
function moveIntoSight(list: HTMLElement) {
  const { left, right } = list.getBoundingClientRect()
  const tooFar = Math.max(0, right + MARGIN - document.documentElement.clientWidth)
  const shift = Math.max(MARGIN - left, -tooFar)
  if (shift) list.style.left = `${list.offsetLeft + shift}px`
}

/**
 * For the list of all events of a day that has no room for them. It lies above all pages, at the end of
 * the document: so it takes the keys when it opens, and gives them back when Escape closes it.
 */
export function useFullDayList() {
  const opener = useRef<Element>(null)
  useEffect(() => {
    const onKeyDown = ({ key }: KeyboardEvent) => {
      if (key !== 'Escape' || !document.querySelector(LIST)) return
      closeFullDay()
      if (opener.current instanceof HTMLElement) opener.current.focus()
    }
    document.addEventListener('keydown', onKeyDown)
    return () => document.removeEventListener('keydown', onKeyDown)
  }, [])
  return () => {
    opener.current = document.activeElement
    requestAnimationFrame(() => {
      const list = document.querySelector<HTMLElement>(LIST)
      if (!list) return
      moveIntoSight(list)
      list.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
    })
  }
}
