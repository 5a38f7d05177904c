import { type ComponentProps, type SyntheticEvent, useRef } from 'react'
import { createPortal } from 'react-dom'
import { useOverlay } from '~/core-components/helpers'

const stop = (event: SyntheticEvent) => event.stopPropagation()

/** What happens here would otherwise reach the components around the one that opened it. */
export const OWN_EVENTS = {
  onClick: stop,
  onBlur: stop,
  onChange: stop,
  onContextMenu: stop,
  onFocus: stop,
  onInput: stop,
  onKeyDown: stop,
  onKeyUp: stop,
  onMouseDown: stop,
  onMouseUp: stop,
  onSubmit: stop,
  onTouchEnd: stop,
  onTouchStart: stop,
}

interface BodyLayerProps extends ComponentProps<'div'> {
  /** A press beside what the layer holds, Escape or the back button. */
  onDismiss(): void
}

/** Lies over the whole page, above all that was open before it. */
export function BodyLayer({ onDismiss, style, ...rest }: BodyLayerProps) {
  const overlay = useOverlay(onDismiss)
  const pressed = useRef<EventTarget>(null)
  return createPortal(
    // biome-ignore lint/a11y: the keyboard's way to close it is Escape
    <div
      {...OWN_EVENTS}
      {...rest}
      style={{ ...style, zIndex: overlay?.zIndex }}
      onPointerDown={(event) => {
        event.stopPropagation()
        pressed.current = event.target
      }}
      onClick={(event) => {
        event.stopPropagation()
        const { target, currentTarget } = event
        // Text marked inside may end beside it: that is no wish to close.
        const isTap = !pressed.current || pressed.current === target
        if (isTap && target === currentTarget) onDismiss()
      }}
    />,
    document.body,
  )
}
