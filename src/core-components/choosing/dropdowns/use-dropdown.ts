import { type SyntheticEvent, useRef, useState } from 'react'
import { useWhenHidden } from '~/core-components/helpers'
import type { Option } from './option'

export interface DropdownOwnerProps<Value> {
  value?: Option<Value> | null
  disabled?: boolean
  onFocus?(isOpen: boolean): void
}

interface Rules<Value> {
  /** What is selected while nothing is. */
  nothing: Option<Value>
  /** The same before the owner has given any new properties. */
  nothingYet?: Option<Value>
  checkIsSelected(a: unknown, b: unknown): boolean
  onChoose(choice: Option<Value>): void
}

/** What both dropdowns share: the selection, and whether the menu is open. */
export function useDropdown<Value>(
  props: DropdownOwnerProps<Value>,
  { nothing, nothingYet = nothing, checkIsSelected, onChoose }: Rules<Value>,
) {
  const root = useRef<HTMLDivElement>(null)
  const [selected, setSelected] = useState(props.value ?? nothingYet)
  /** Where the control was when it was pressed; absent while the menu is closed. */
  const [offset, setOffset] = useState<DOMRect>()
  const close = () => setOffset(undefined)
  useWhenHidden(root, close)

  const [seen, setSeen] = useState(props)
  if (props !== seen) {
    setSeen(props)
    if (!props.value) setSelected(nothing)
    else if (!checkIsSelected(selected.value, props.value.value)) setSelected(props.value)
  }

  return {
    root,
    selected,
    offset,
    close,
    isSelected: (value: unknown) => checkIsSelected(selected.value, value),
    toggle(event: SyntheticEvent) {
      if (props.disabled) return
      props.onFocus?.(Boolean(offset))
      event.stopPropagation()
      event.preventDefault()
      setOffset(offset ? undefined : root.current?.getBoundingClientRect())
    },
    choose({ value, label }: Option<Value>) {
      if (!checkIsSelected(value, selected.value)) onChoose({ value, label })
      setSelected({ value, label })
      close()
    },
  }
}

export type DropdownState<Value> = ReturnType<typeof useDropdown<Value>>
