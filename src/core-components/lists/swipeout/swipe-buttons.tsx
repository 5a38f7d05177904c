import { clsx } from 'clsx'
import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react'
import { stopPropagation } from '~/core-components/helpers'
import { SvgIcon, type SvgIconName } from '~/core-components/marks/icons'
import type { Side } from './swipe-geometry'
import { watchFocus } from './swipe-listeners'

export interface SwipeButton {
  text?: ReactNode
  /** Over the text. */
  icon?: SvgIconName
  /** Shown in place of the text. */
  button?: ReactNode
  className?: string
  style?: CSSProperties
  onClick?(event: MouseEvent): void
}

interface SwipeButtonsProps {
  side: Side
  buttons: readonly SwipeButton[]
  prefixCls: string
  width: number
  disabled: boolean
  /** The keyboard has come to the buttons, or has left them. */
  onFocus(): void
  onBlur(): void
  onPress(): void
}

const pressByKey = (event: KeyboardEvent<HTMLElement>) => {
  if (event.key !== 'Enter' && event.key !== ' ') return
  event.preventDefault()
  event.stopPropagation()
  event.currentTarget.click()
}

/** The buttons at one side of a row. */
export function SwipeButtons({
  side,
  buttons,
  prefixCls,
  width,
  disabled,
  onFocus,
  onBlur,
  onPress,
}: SwipeButtonsProps) {
  const pane = useRef<HTMLDivElement>(null)
  const onEnter = useEffectEvent(onFocus)
  const onLeave = useEffectEvent(onBlur)
  useEffect(
    () =>
      watchFocus(pane.current as HTMLElement, {
        onEnter: () => onEnter(),
        onLeave: () => onLeave(),
      }),
    [],
  )
  return (
    <div
      className={`${prefixCls}-actions ${prefixCls}-actions-${side}`}
      style={{ width }}
      // The row can't be swiped: who hears the page would press what lies behind it.
      aria-hidden={disabled || undefined}
      onClick={stopPropagation}
      ref={pane}
    >
      {buttons.map(({ text, icon, button, className, style, onClick }, index) => (
        // biome-ignore lint/a11y/useSemanticElements: it may hold a button of its owner's
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: a button is known by its place
          key={index}
          role="button"
          tabIndex={disabled ? -1 : 0}
          className={clsx(`${prefixCls}-btn`, className)}
          style={style}
          onClick={(event) => {
            onClick?.(event)
            onPress()
          }}
          onKeyDown={pressByKey}
        >
          {button ?? (
            <>
              {icon && <SvgIcon icon={icon} className={`${prefixCls}-icon`} />}
              <div className={`${prefixCls}-text`}>{text || 'Click'}</div>
            </>
          )}
        </div>
      ))}
    </div>
  )
}
