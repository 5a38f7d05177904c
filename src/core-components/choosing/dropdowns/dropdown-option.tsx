import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { getChoice, getDisplayValue, type Option } from './option'

interface DropdownOptionProps<Value = unknown> {
  className?: string
  model: Option<Value>
  onClick?(event: MouseEvent, choice: Option<Value>): void
}

/** How a row of a menu looks unless its owner has a face of their own for it. */
export const DropdownOption = <Value,>({
  className,
  model,
  onClick,
}: DropdownOptionProps<Value>) => (
  // biome-ignore lint/a11y: the menu makes each of its rows an option, with its keys
  <div
    className={clsx(className, model.className)}
    onClick={(event) => {
      event.stopPropagation()
      onClick?.(event, getChoice(model))
    }}
  >
    <span className="DropdownList__words">{String(getDisplayValue(model))}</span>
  </div>
)
