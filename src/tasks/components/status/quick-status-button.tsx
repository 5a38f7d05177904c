import { clsx } from 'clsx'
import { type MouseEvent, useState } from 'react'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState } from '~/core-components/enums'
import { useTimer } from '~/core-components/helpers'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { I18nComponent } from '~/core-utilities/i18n'
import { getId } from '~/core-utilities/links'
import { buildLogger } from '~/tasks/logger'
import { forgetStatus, sendStatus } from '~/tasks/send-status'
import { findTraits } from '~/tasks/task-status'
import { createStatusMap } from './status-options'
import { type StatusProps, tellStatusFailure } from './status-selector'
import { useNextValue } from './use-next-value'
import { useSentStatus } from './use-sent-status'

/** How long the record may take to show what was saved. */
const WAIT_LIMIT = 60_000
const RESULT_TIME = 750

const logger = buildLogger('components')

const { START, WORKING, SUCCESS, ERROR } = ButtonState

type QuickStatus = 'submitted' | 'approved'

/** The next step that a member may take in one go. Work is handed in before it is approved. */
export function getQuickStatus({ status, validStatuses }: StatusProps): QuickStatus | null {
  const isValid = createStatusMap(validStatuses)
  if (isValid.submitted && (status === 'pending' || status === 'in_progress')) return 'submitted'
  return isValid.approved && !findTraits(status).isLocked ? 'approved' : null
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

function QuickStatusButtonContainer({
  model,
  status = null,
  validStatuses,
  ...look
}: QuickStatusButtonProps) {
  const [{ mode, sent }, setState] = useState<{ mode: ButtonState; sent: QuickStatus | null }>({
    mode: START,
    sent: null,
  })
  const nextStatus = useNextValue(status)
  const requested = useSentStatus(model, status)
  const shown = requested?.status ?? status
  const result = useTimer()
  // What was pressed stays through all its faces, though the new status already rules it out.
  const target = sent ?? getQuickStatus({ status: shown, validStatuses })
  if (!target || !model) return null

  const press = async (event: MouseEvent) => {
    event.stopPropagation()
    setState({ mode: WORKING, sent: target })
    let mode: ButtonState = SUCCESS
    try {
      const isSent = await sendStatus(model, target).catch((error) => {
        tellStatusFailure(model, error)
        throw error
      })
      if (!isSent) return setState({ mode: START, sent: null })
      // The server has it, also where the record does not hear of that.
      const news = nextStatus(status, WAIT_LIMIT)
      await news.then(() => forgetStatus(model, target)).catch(() => {})
    } catch (err) {
      logger.warn({ err }, `The status did not become ${target}`)
      mode = err === EDITING_GOES_ON ? START : ERROR
    }
    setState({ mode, sent: target })
    result.start(RESULT_TIME, () => setState({ mode: START, sent: null }))
  }

  return (
    <QuickStatusButtonView
      key={target}
      {...look}
      disabled={look.disabled || requested?.isWaiting}
      mode={mode}
      target={target}
      onClick={press}
    />
  )
}

/** Hands in or approves a record without opening the list of statuses; it asks for a second press. */
export const QuickStatusButton = (props: QuickStatusButtonProps) => (
  <QuickStatusButtonContainer key={getId(props.model)} {...props} />
)
