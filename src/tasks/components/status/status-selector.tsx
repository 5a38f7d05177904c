import { clsx } from 'clsx'
import { useMemo, useState } from 'react'
import { PopoverSelectComponent } from '~/core-components/choosing/popover-select'
import { statusRejectionModal } from '~/core-components/choosing/selectors'
import { useLatest } from '~/core-components/helpers'
import { Waiting } from '~/core-components/marks/waiting'
import { EDITING_GOES_ON, getFailureMessage } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { forgetStatus, type ShownStatus, sendStatus, unsentReasons } from '~/tasks/send-status'
import { buildStatusOptions } from './status-options'
import { useNextValue } from './use-next-value'
import { useSentStatus } from './use-sent-status'

export interface StatusProps {
  /** A record of the store or an instance. */
  model?: object | null
  status?: string | null
  /** Those that the member may set now, as the server says. */
  validStatuses?: readonly string[]
}

/** What the components of statuses take of a record. */
export const statusOf = (model?: Omit<StatusProps, 'model'> | null): StatusProps => ({
  model,
  status: model?.status,
  validStatuses: model?.validStatuses,
})

interface StatusSelectorProps extends StatusProps {
  /** That of the record. Projects have statuses of their own. */
  collection?: string
  hideValue?: boolean
  hideIcon?: boolean
  readOnly?: boolean
  className?: string
  labelClassName?: string
  /** Called when a change has been saved. */
  onSelect?(status: string): void
}

/** Whether two sets of properties say the same about the same record. */
export const statusPropsAreEqual = (a?: StatusProps | null, b?: StatusProps | null) =>
  a && b
    ? getId(a.model) === getId(b.model) &&
      a.status === b.status &&
      a.validStatuses === b.validStatuses
    : !a && !b

const SERVICES = ['$translate', '$modal', 'fetchUtils'] as const

/** Several may fail together, so each says what it is about. */
export const tellStatusFailure = (model: { name?: string }, error: unknown) =>
  error !== EDITING_GOES_ON &&
  StatelessStatusSelectorComponent.dependencies.fetchUtils?.notificationErrorHandler(
    { code: getFailureMessage(error, 'default.error.message') },
    model.name,
  )

const askForReason = (comment = '') =>
  StatelessStatusSelectorComponent.dependencies.$modal.show<string | undefined>({
    template: statusRejectionModal,
    controller: 'StatusRejectionDialogController',
    locals: { comment },
  })

function StatusSelector({
  model,
  status = null,
  validStatuses,
  collection = getCollection(model) ?? undefined,
  hideValue,
  hideIcon,
  readOnly,
  className,
  labelClassName,
  onSelect,
}: StatusSelectorProps) {
  const { $translate } = StatelessStatusSelectorComponent.dependencies
  const [chosen, setChosen] = useState<ShownStatus | null>(null)
  const sent = useSentStatus(model, status)
  const requested = sent ?? chosen
  const nextStatus = useNextValue(status)
  const latestOnSelect = useLatest(onSelect)
  const current = requested?.status ?? status
  const options = useMemo(
    () =>
      buildStatusOptions({
        collection,
        current,
        validStatuses,
        translate: (key) => $translate.text(key),
      }),
    [collection, current, validStatuses, $translate],
  )

  const send = async (next: string) => {
    if (!model) return
    const id = getId(model)
    let reason: string | undefined
    try {
      if (next === 'rejected') reason = await askForReason(unsentReasons.get(id))
    } catch {
      // Whoever closes the dialog does not reject.
      return
    }
    try {
      const isSent = await sendStatus(model, next, reason)
      unsentReasons.delete(id)
      if (!isSent) return
    } catch (error) {
      if (reason) unsentReasons.set(id, reason)
      tellStatusFailure(model, error)
      return
    }
    setChosen({ status: next, isTaken: true })
    latestOnSelect.current?.(next)
    await nextStatus(status)
    forgetStatus(model, next)
  }

  const updateStatus = async (next: string | null) => {
    if (!next || next === (requested?.isWaiting ? current : status)) return
    setChosen({ status: next })
    await send(next)
    setChosen(null)
  }

  return (
    <>
      <PopoverSelectComponent
        className={clsx('StatusSelector', className)}
        labelClassName={clsx('StatusSelector__label', labelClassName)}
        model={current}
        options={options}
        isSaving={requested !== null && !requested.isTaken && !requested.isWaiting}
        disabled={!validStatuses || validStatuses.length < 2 || requested?.isTaken}
        readOnly={readOnly}
        showText={!hideValue}
        showIcon={!hideIcon}
        onSelect={updateStatus}
      />
      {!hideValue && requested?.isWaiting && <Waiting />}
    </>
  )
}

/**
 * The status of a record, and the choice of another one. It shows what was chosen as being saved until
 * the record itself has it. A rejection asks for its reason.
 */
export const StatelessStatusSelectorComponent = (props: StatusSelectorProps) => (
  <StatusSelector key={getId(props.model)} {...props} />
)

StatelessStatusSelectorComponent.$inject = SERVICES
StatelessStatusSelectorComponent.dependencies = {} as Pick<Services, (typeof SERVICES)[number]>

export const StatelessStatusSelector = StatelessStatusSelectorComponent
