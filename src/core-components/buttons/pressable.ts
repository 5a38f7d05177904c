import type { KeyboardEvent } from 'react'

const pressOnEnter = (event: KeyboardEvent<HTMLElement>) => {
  const { key, target, currentTarget } = event
  if (key !== 'Enter' || target !== currentTarget) return
  event.preventDefault()
  currentTarget.click()
}

const PRESSABLE = { role: 'link', tabIndex: 0, onKeyDown: pressOnEnter } as const

/** Opens a block to the keyboard. It is a link and no button, since it may hold buttons itself. */
export const pressable = (isPressable: boolean) => (isPressable ? PRESSABLE : {})
