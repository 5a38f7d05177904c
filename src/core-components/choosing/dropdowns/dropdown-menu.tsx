import { type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { BodyLayer } from '~/core-components/overlays/body-layer'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { placeMenu, useVisibleBottom } from './menu-place'

const OPTION = '[role=option]'

/** Where an arrow key leads from one row to another. */
const STEPS: Record<string, (index: number, last: number) => number> = {
  ArrowDown: (index, last) => Math.min(index + 1, last),
  ArrowUp: (index) => Math.max(index - 1, 0),
  Home: () => 0,
  End: (_index, last) => last,
}

const press = (option: Element | null) => (option?.firstElementChild as HTMLElement | null)?.click()

interface DropdownMenuProps {
  id: string
  /** Of the words that name the control. */
  nameIds: string
  className: string
  /** Where the control is. */
  offset: DOMRect
  height: number
  /** Not while a further page loads: the rows would jump under the finger. */
  mayShrink: boolean
  onClose(): void
  children: ReactNode
}

/** The menu of a dropdown, laid over the page below its control. It has the keyboard while it is open. */
export function DropdownMenu({
  id,
  nameIds,
  className,
  offset,
  height,
  mayShrink,
  onClose,
  children,
}: DropdownMenuProps) {
  const menu = useRef<HTMLDivElement>(null)
  const visibleBottom = useVisibleBottom()
  const [heights, setHeights] = useState({ height, reach: height })
  const next = mayShrink ? height : Math.max(height, heights.height)
  if (next !== heights.height) setHeights({ height: next, reach: Math.max(next, heights.reach) })
  /** Where the menu put the keyboard when it opened. */
  const start = useRef<Element>(null)
  const getOptions = () => [...(menu.current?.querySelectorAll<HTMLElement>(OPTION) ?? [])]
  // On a phone the keyboard would cover the rows before they were seen.
  const findInput = () => (isPhoneBuild() ? null : menu.current?.querySelector('input'))
  const focusSelected = (options?: FocusOptions) => {
    const rows = getOptions()
    const selected = rows.find((row) => row.ariaSelected === 'true')
    const target = selected ?? rows[0] ?? menu.current
    target?.focus(options)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a menu opens once
  useEffect(() => {
    const opener = document.activeElement
    const input = findInput()
    if (input) input.focus()
    else focusSelected()
    start.current = document.activeElement
    return () => {
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }, [])

  useEffect(() => {
    const { activeElement } = document
    // The row that had the keyboard may have gone, with another page of the list or by its filter.
    if (activeElement === document.body) focusSelected({ preventScroll: true })
    // The box to type in comes with the first rows, when whoever opened the menu may type already.
    else if (activeElement === start.current) {
      findInput()?.focus()
      start.current = document.activeElement
    }
  })

  const onKeyDown = (event: KeyboardEvent) => {
    const { key, target } = event
    const isInInput = target instanceof HTMLInputElement
    const step = STEPS[key]
    if (key === 'Tab') {
      if (isInInput && !event.shiftKey) focusSelected()
      else onClose()
    } else if (isInInput && key === 'ArrowDown') focusSelected()
    else if (isInInput) return
    else if (step) {
      const options = getOptions()
      options[step(options.indexOf(target as HTMLElement), options.length - 1)]?.focus()
    } else if (key === 'Enter' || key === ' ') press((target as Element).closest(OPTION))
    else return
    event.preventDefault()
  }

  return (
    <BodyLayer className="DropdownList__backdrop" onDismiss={onClose}>
      {/* A screen reader reaches nothing beside a dialog but another dialog. */}
      <div
        ref={menu}
        id={id}
        role="dialog"
        aria-modal
        aria-labelledby={nameIds}
        className={className}
        style={placeMenu(offset, heights, visibleBottom)}
        tabIndex={-1}
        onKeyDown={onKeyDown}
      >
        {children}
      </div>
    </BodyLayer>
  )
}
