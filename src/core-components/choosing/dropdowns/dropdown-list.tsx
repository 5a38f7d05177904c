import { useState } from 'react'
import { getId } from '~/core-utilities/links'
import { type DropdownListLook, DropdownListView } from './dropdown-list-view'
import type { Option } from './option'
import { type DropdownOwnerProps, useDropdown } from './use-dropdown'

export interface DropdownListProps<Value = unknown>
  extends DropdownListLook<Value>,
    DropdownOwnerProps<Value> {
  /** From how many options on the menu has a filter box. */
  minToFilter?: number
  checkIsSelected?(a: unknown, b: unknown): boolean
  /** Is given the value alone; null when nothing was chosen. */
  onChange?(value: Value | null | undefined): void
}

const hasSameId = (a: unknown, b: unknown) => getId(a) === getId(b)

/** A choice among the records of a list that may be long, paged and filtered. */
export function DropdownList<Value>(props: DropdownListProps<Value>) {
  const {
    value,
    onFocus,
    onChange,
    checkIsSelected = hasSameId,
    baseClassName = 'DropdownList',
    placeholder = 'Select...',
    minToFilter = 20,
    getKey = getId,
    ...look
  } = props
  const placeholderOption: Option<Value> = { label: props.placeholder, value: null }
  const dropdown = useDropdown(props, {
    nothing: placeholderOption,
    checkIsSelected,
    onChoose: (choice) => onChange?.(choice.value),
  })

  // What is typed may leave few options: the box stays until the menu closes.
  const [hadFilter, setHadFilter] = useState(false)
  const hasFilter = Boolean(dropdown.offset) && (hadFilter || look.options.length >= minToFilter)
  if (hasFilter !== hadFilter) setHadFilter(hasFilter)

  return (
    <DropdownListView
      {...look}
      hasFilter={hasFilter}
      baseClassName={baseClassName}
      placeholder={placeholder}
      getKey={getKey}
      dropdown={dropdown}
      placeholderOption={placeholderOption}
    />
  )
}
