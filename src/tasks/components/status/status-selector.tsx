import { clsx } from 'clsx'
import { useMemo, useState } from 'react'
import { PopoverSelectComponent } from '~/core-components/choosing/popover-select'
import { statusRejectionModal } from '~/core-components/choosing/selectors'
import { useLatest } from '~/core-components/helpers'
import { getCollection, getId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { StatusNote } from './status-note'
import { buildStatusOptions } from './status-options'
import { identify, useSendStatus } from './use-send-status'
import { useKeptStatus, useSentStatus } from './use-sent-status'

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

const SERVICES = ['$translate', '$modal'] as const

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
  const [isAskingWhy, setIsAskingWhy] = useState(false)
  const kept = useKeptStatus(model)
  const sent = useSentStatus(model, status)
  const send = useSendStatus()
  const latestOnSelect = useLatest(onSelect)
  const current = isAskingWhy ? 'rejected' : (sent?.next ?? status)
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

  const askWhy = async () => {
    setIsAskingWhy(true)
    try {
      return await askForReason(kept?.comment)
    } finally {
      setIsAskingWhy(false)
    }
  }

  const choose = async (next: string | null, former?: string | null) => {
    if (!model || !next || next === former) return
    try {
      const comment = next === 'rejected' ? await askWhy() : undefined
      const isSent = await send({ ...identify(model), seen: former, next, comment })
      if (isSent) latestOnSelect.current?.(next)
    } catch {
      // Whoever closes the dialog does not reject, and a failure was told.
    }
  }

  return (
    <>
      <PopoverSelectComponent
        className={clsx('StatusSelector', className)}
        labelClassName={clsx('StatusSelector__label', labelClassName)}
        model={current}
        options={options}
        isSaving={isAskingWhy || kept?.state === 'moving' || sent?.state === 'taken'}
        disabled={!validStatuses || validStatuses.length < 2 || sent?.state === 'unheard'}
        readOnly={readOnly}
        showText={!hideValue}
        showIcon={!hideIcon}
        onSelect={choose}
      />
      {!hideValue && <StatusNote record={model} />}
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
