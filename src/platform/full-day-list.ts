import { useEffect, useRef } from 'react'

const LIST = '.rbc-overlay'

/** The calendar widget closes the list for nothing but a press beside it. */
export const closeFullDay = () => document.dispatchEvent(new MouseEvent('mousedown'))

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
    requestAnimationFrame(() =>
      document.querySelector<HTMLElement>(`${LIST} [tabindex="0"]`)?.focus(),
    )
  }
}
