/*
 * Draws the face of a select from plain values and keeps no state. The base view chooses between a
 * span for reading and a button for opening, both with the same classes, title and click handler.
 * The exported view wraps it so that `nullLabel` may also be given as a message code.
 */
import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { I18nComponent } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import '~/core-components/choosing/choice-field.css'
import './popover-select.css'

export interface PopoverSelectLook {
  className?: string
  labelClassName?: string
  isSaving: boolean
  disabled?: boolean
  readOnly?: boolean
  showText?: boolean
  showIcon?: boolean
}

interface PopoverSelectFace extends PopoverSelectLook {
  text?: string | null
  icon?: string | null
  title?: string | null
  /** Stands where nothing is chosen. */
  nullLabel: string | null
  onClick: MouseEventHandler
}

export function BasePopoverSelectView({
  className = '',
  labelClassName = '',
  text,
  icon,
  title,
  isSaving,
  disabled = false,
  readOnly = false,
  showText = true,
  showIcon = true,
  nullLabel,
  onClick,
}: PopoverSelectFace) {
  // Saving switches the field off just as `disabled` does, but has a class of its own.
  const isOff = disabled || isSaving
  // The click handler stays on even when the field is off, since `aria-disabled` blocks no clicks.
  // Whoever passes `onClick` has to check the state.
  const face = {
    className: clsx(
      'PopoverSelect',
      className,
      !showText && 'PopoverSelect_bare',
      disabled && !readOnly && 'PopoverSelect_disabled',
      readOnly && 'PopoverSelect_readOnly',
      isSaving && 'PopoverSelect_saving',
    ),
    title: title ?? undefined,
    onClick,
  }
  // Only a text that is no string gives way to `nullLabel`, so an option with an empty label shows
  // as empty and not as unchosen.
  const content = (
    <span className="PopoverSelect__content">
      {showIcon && icon && <i className={clsx('PopoverSelect__icon', icon)} aria-hidden />}
      {showText && (
        <span className={clsx('PopoverSelect__label', labelClassName)}>
          {typeof text === 'string' ? text : nullLabel}
        </span>
      )}
      {!readOnly && (
        <span
          className={clsx(
            'ChoiceField__sign PopoverSelect__arrow',
            isOff && 'PopoverSelect__arrow_disabled',
          )}
          aria-hidden
        />
      )}
    </span>
  )
  // Read-only wins over disabled: it gets neither the disabled class, nor an arrow, nor a button.
  if (readOnly) return <span {...face}>{content}</span>
  // A button that is really switched off would let its clicks through to the row around it.
  return (
    <button {...face} type="button" aria-disabled={isOff} aria-busy={isSaving} aria-haspopup="menu">
      {content}
    </button>
  )
}

export type NullLabel = string | { code: MessageKey; params?: object } | null

export const PopoverSelectView = I18nComponent(BasePopoverSelectView, [
  { prop: 'nullLabel', dynamic: ({ nullLabel }: { nullLabel?: NullLabel }) => nullLabel },
])
