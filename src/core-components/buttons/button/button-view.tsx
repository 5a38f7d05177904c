/*
 * Draws a native button from its props alone and keeps no state, so its owner says when it looks
 * active. The icons, label and children follow in a fixed order. The remaining props are spread
 * first, so they cannot replace the type, class or title set after them.
 */
import { clsx } from 'clsx'
import type { ComponentProps, ReactNode, Ref } from 'react'
import { SvgIcon, type SvgIconName } from '~/core-components/marks/icons'
import './button.css'

export interface ButtonFace {
  className?: string
  activeClassName?: string
  disabledClassName?: string
  label?: ReactNode
  labelClass?: string
  /** Before the label. */
  icon?: SvgIconName
  /** The same by a class of the icon font. */
  leftIconClass?: string
  /** The older name of `leftIconClass`. */
  iconClass?: string
  rightIconClass?: string
  setButtonRef?: Ref<HTMLButtonElement>
}

/**
 * A label of 0 is not empty and is drawn.
 */
const isEmpty = (label: ReactNode) => label == null || label === '' || typeof label === 'boolean'

/**
 * Without a class it returns the empty value itself, for which React draws nothing.
 */
const renderIcon = (className?: string) =>
  className && <i className={clsx('icon', className)} aria-hidden />

/**
 * `iconClass` wins over `leftIconClass`, even as an empty string, since the default applies to
 * undefined alone.
 */
export const ButtonView = ({
  className = 'BaseButton',
  active,
  activeClassName = 'BaseButton_active',
  disabled,
  disabledClassName = 'BaseButton_disabled',
  title,
  label,
  labelClass = '',
  icon,
  leftIconClass,
  iconClass = leftIconClass,
  rightIconClass,
  setButtonRef,
  children,
  ...rest
}: ButtonFace & { active?: boolean } & ComponentProps<'button'>) => (
  <button
    {...rest}
    type="button"
    ref={setButtonRef}
    className={clsx(className, active && activeClassName, disabled && disabledClassName)}
    disabled={disabled}
    title={typeof title === 'string' ? title : undefined}
  >
    {icon && <SvgIcon icon={icon} className="icon" />}
    {renderIcon(iconClass)}
    {!isEmpty(label) && <span className={labelClass}>{label}</span>}
    {renderIcon(rightIconClass)}
    {children}
  </button>
)
