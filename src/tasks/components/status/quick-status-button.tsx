import { clsx } from 'clsx'
import { type MouseEvent, useState } from 'react'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState } from '~/core-components/enums'
import { useTimer } from '~/core-components/helpers'
import { I18nComponent } from '~/core-utilities/i18n'
import { getId } from '~/core-utilities/links'
import { buildLogger } from '~/tasks/logger'
import { findTraits } from '~/tasks/task-status'
import { createStatusMap } from './status-options'
import type { StatusProps } from './status-selector'
import { useNextValue } from './use-next-value'
import { identify, useSendStatus } from './use-send-status'
import { useSentStatus } from './use-sent-status'

/** How long the record may take to show what was saved. */
const WAIT_LIMIT = 60_000
const RESULT_TIME = 750

const logger = buildLogger('components')

const { START, WORKING, SUCCESS, ERROR } = ButtonState

type QuickStatus = 'submitted' | 'approved'

const IDLE = { mode: START }

/** The next step that a member may take in one go. Work is handed in before it is approved. */
export function getQuickStatus({ status, validStatuses }: StatusProps): QuickStatus | null {
  const isValid = createStatusMap(validStatuses)
  const { setBy, isDone, isLocked } = findTraits(status)
  if (isValid.submitted && setBy === 'submit' && !isDone) return 'submitted'
  return isValid.approved && !isLocked ? 'approved' : null
}

interface QuickStatusButtonViewProps {
  className?: string
  /** The screen has another main action. */
  isPlain?: boolean
  disabled?: boolean
  mode: ButtonState
  target: QuickStatus
  onClick(event: MouseEvent): void
}

interface QuickStatusButtonFace extends QuickStatusButtonViewProps {
  startLabel: string
  successLabel: string
}

const BaseQuickStatusButtonView = ({
  className,
  isPlain,
  target,
  ...button
}: QuickStatusButtonFace) => (
  <StatefulButton
    {...button}
    className={clsx('QuickStatusButton', className)}
    startClassName={isPlain ? 'StatefulButton_plain' : undefined}
    useConfirmation
    usePropState
  />
)

const QuickStatusButtonView = I18nComponent(BaseQuickStatusButtonView, [
  {
    prop: 'startLabel',
    dynamic: ({ target }: QuickStatusButtonViewProps) => ({
      code: target === 'submitted' ? 'quick.submit.start.label' : 'quick.approve.start.label',
    }),
  },
  {
    prop: 'successLabel',
    dynamic: ({ target }: QuickStatusButtonViewProps) => ({
      code: target === 'submitted' ? 'quick.submit.success.label' : 'quick.approve.success.label',
    }),
  },
])

interface QuickStatusButtonProps
  extends StatusProps,
    Pick<QuickStatusButtonViewProps, 'className' | 'isPlain' | 'disabled'> {}

interface Press {
  target: QuickStatus
  /** The status that its member has judged. */
  seen: string | null
}

function QuickStatusButtonContainer({
  model,
  status = null,
  validStatuses,
  ...look
}: QuickStatusButtonProps) {
  const [{ mode, pressed }, setState] = useState<{ mode: ButtonState; pressed?: Press }>(IDLE)
  const nextStatus = useNextValue(status)
  const sent = useSentStatus(model, status)
  const send = useSendStatus()
  const result = useTimer()
  const shown = sent?.next ?? status
  const next = getQuickStatus({ status: shown, validStatuses })
  // What was pressed stays through all its faces, though the new status already rules it out.
  const press = pressed ?? (next && { target: next, seen: shown })
  if (!press || !model) return null
  const { target, seen } = press

  const confirm = async (event: MouseEvent) => {
    event.stopPropagation()
    setState({ mode: WORKING, pressed: press })
    let mode: ButtonState = SUCCESS
    try {
      if (!(await send({ ...identify(model), seen, next: target }))) return setState(IDLE)
      // The server has it, also where the record does not hear of that.
      await nextStatus(status, WAIT_LIMIT).catch(() => {})
    } catch (err) {
      logger.warn({ err }, `The status did not become ${target}`)
      mode = ERROR
    }
    setState({ mode, pressed: press })
    result.start(RESULT_TIME, () => setState(IDLE))
  }

  return (
    <QuickStatusButtonView
      // Whoever has pressed once has not agreed to the same for another status.
      key={`${target} ${seen}`}
      {...look}
      disabled={look.disabled || (!pressed && sent !== null && sent.state !== 'taken')}
      mode={mode}
      target={target}
      onClick={confirm}
    />
  )
}

/** Hands in or approves a record without opening the list of statuses; it asks for a second press. */
export const QuickStatusButton = (props: QuickStatusButtonProps) => (
  <QuickStatusButtonContainer key={getId(props.model)} {...props} />
)
