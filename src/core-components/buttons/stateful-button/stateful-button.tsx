import { type MouseEvent, useState } from 'react'
import { ButtonState } from '~/core-components/enums'
import { useTimer } from '~/core-components/helpers'
import { type StatefulButtonLook, StatefulButtonView } from './stateful-button-view'

type ButtonEvent = MouseEvent<HTMLButtonElement>

/** The button judges the outcome by the promise of its action, or its owner says how it stands. */
type Action<Param> =
  | { usePropState?: false; mode?: undefined; onClick(bindParam?: Param): unknown }
  | {
      usePropState: true
      mode?: ButtonState
      onClick(event: ButtonEvent, bindParam?: Param): unknown
    }

type StatefulButtonProps<Param = unknown> = Action<Param> &
  StatefulButtonLook & {
    /** Asks for a second click. Read once, as is `usePropState`. */
    useConfirmation?: boolean
    bindParam?: Param
    /** How long the second click is waited for. */
    confirmTimeout?: number
    /** How long the outcome shows. */
    timeout?: number
  }

const { START, CONFIRM, WORKING, SUCCESS, ERROR } = ButtonState

/** An action without a promise leaves its outcome untold: that counts as a failure. */
async function judge(act: () => unknown) {
  try {
    const outcome = act() as PromiseLike<unknown> | undefined
    if (typeof outcome?.then !== 'function') return ERROR
    await outcome
    return SUCCESS
  } catch {
    return ERROR
  }
}

/** A button for one action, whose back shows how the action goes. */
export function StatefulButton<Param>({
  useConfirmation,
  usePropState,
  mode,
  onClick,
  bindParam,
  confirmTimeout = 2500,
  timeout = 750,
  ...look
}: StatefulButtonProps<Param>) {
  const [{ asksTwice, isDriven }] = useState({
    asksTwice: useConfirmation,
    isDriven: usePropState,
  })
  const [ownMode, setOwnMode] = useState<ButtonState>(START)
  const timer = useTimer()
  const shownMode = isDriven && ownMode !== CONFIRM ? (mode ?? START) : ownMode
  const boundParam = bindParam === undefined ? [] : [bindParam]
  const backToStartAfter = (duration: number) => timer.start(duration, () => setOwnMode(START))

  const act = async (event: ButtonEvent) => {
    const action = onClick as (...args: unknown[]) => unknown
    timer.stop()
    if (isDriven) {
      setOwnMode(START)
      action(event, ...boundParam)
      return
    }
    setOwnMode(WORKING)
    setOwnMode(await judge(() => action(...boundParam)))
    backToStartAfter(timeout)
  }

  const click = (event: ButtonEvent) => {
    if (typeof onClick !== 'function') return
    if (shownMode === (asksTwice ? CONFIRM : START)) act(event)
    else if (shownMode === START) {
      setOwnMode(CONFIRM)
      backToStartAfter(confirmTimeout)
    }
  }

  return (
    <StatefulButtonView {...look} mode={shownMode} useConfirmation={asksTwice} onClick={click} />
  )
}
