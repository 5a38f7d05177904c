import {
  type AriaAttributes,
  type MouseEvent,
  type ReactNode,
  type SyntheticEvent,
  useState,
} from 'react'
import { useTimer } from '~/core-components/helpers'
import { type ButtonFace, ButtonView } from './button-view'

const CLICK_BLOCK = 300

type ButtonEvent = MouseEvent<HTMLButtonElement>

/** What is bound to a control goes to its handler, after the event or with it as a pair. */
export type ClickHandler<Param> =
  | { useArrayArgs?: false; onClick?(event: ButtonEvent, bindParam?: Param): unknown }
  | { useArrayArgs: true; onClick?(args: [ButtonEvent, Param]): unknown }

export type ButtonProps<Param = unknown> = ClickHandler<Param> &
  AriaAttributes &
  ButtonFace & {
    disabled?: boolean
    /** Ignores what follows a click too closely. Read once. */
    useClickBlock?: boolean
    title?: string
    bindParam?: Param
    children?: ReactNode
  }

/** The plain button. Its clicks do not reach the row or card around it. */
export function Button<Param>({
  useClickBlock,
  bindParam,
  useArrayArgs,
  onClick,
  ...face
}: ButtonProps<Param>) {
  const [hasClickBlock] = useState(useClickBlock)
  const block = useTimer()
  const [isPressed, setIsPressed] = useState(false)
  const { disabled } = face
  if (disabled && isPressed) setIsPressed(false)

  const press = (event: SyntheticEvent) => {
    event.stopPropagation()
    setIsPressed(true)
  }
  const release = (event: SyntheticEvent) => {
    event.stopPropagation()
    setIsPressed(false)
  }
  const click = (event: ButtonEvent) => {
    event.stopPropagation()
    if (block.isRunning()) return
    if (hasClickBlock) block.start(CLICK_BLOCK)
    if (disabled || typeof onClick !== 'function') return
    const handle = onClick as (...args: unknown[]) => unknown
    if (bindParam === undefined) handle(event)
    else if (useArrayArgs) handle([event, bindParam])
    else handle(event, bindParam)
  }

  return (
    <ButtonView
      {...face}
      active={isPressed}
      onClick={click}
      onTouchStart={press}
      onMouseDown={press}
      onTouchEnd={release}
      onMouseUp={release}
      onTouchCancel={release}
      onMouseLeave={release}
    />
  )
}
