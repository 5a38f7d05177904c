import clsx from 'clsx'
import type { ComponentType, MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState, ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nMessage } from '~/core-utilities/i18n'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { MessageKey } from '~/i18n/en'
import { useStoreContext } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import {
  type ExportSettings,
  type ExportState,
  ReportFormat,
  type ReportRequest,
} from '~/state/exports/export-state'
import type { ReduxListExports } from '~/state/exports/redux-list-exports'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { ReactModal } from '~/state/modals/modal-wrappers'
import { ReactReduxModalHOC, type StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import { requestToButtonState } from '~/state/requests/button-state'
import './export-dialog.css'

interface ExportHandlers<FilterOptions> {
  onApply(settings: ExportSettings<FilterOptions>): void
  onReset(event: MouseEvent): void
  onDownload(): void
}

/** What the content of an export's dialog is given: the slice of the export, and what can be done. */
export type ExportBodyProps<Shown, FilterOptions = object> = ExportState<Shown, FilterOptions> &
  ExportHandlers<FilterOptions> &
  Pick<StoreBoundModalProps, 'className' | 'onClose'>

/** Makes the dialog of an export from its content. */
export function setExportDialog<
  Shown extends object,
  FilterOptions,
  Request extends ReportRequest<FilterOptions>,
>(
  reduxExports: ReduxListExports<Shown, FilterOptions, Request>,
  Body: ComponentType<ExportBodyProps<Shown, FilterOptions>>,
) {
  const { actions, options } = reduxExports
  const { getReportState, getDefaultFilterData, logger } = options
  const Dialog = (props: StoreBoundModalProps & ExportState<Shown, FilterOptions>) => {
    const { state$, dispatch } = useStoreContext()
    return (
      <Body
        {...props}
        onApply={(settings) => dispatch(actions.applyFilter(settings))}
        onReset={(event) => {
          event.preventDefault()
          event.stopPropagation()
          const filterData = getDefaultFilterData(currentOf(state$))
          dispatch(actions.applyFilter({ format: ReportFormat.XLSX, ...filterData }))
        }}
        onDownload={() => dispatch(actions.sendRequest())}
      />
    )
  }
  reduxExports.setModalComponent(
    ReactReduxModalHOC(Dialog, { actions, getState: getReportState, logger }, ReactModal),
  )
}

const MODES: Record<RequestStatus, ViewMode | null> = {
  [RequestStatus.PENDING]: null,
  [RequestStatus.IS_FETCHING]: ViewMode.LOADING,
  [RequestStatus.SUCCESS]: ViewMode.SUCCESS,
  [RequestStatus.NO_RESULTS]: ViewMode.NO_DATA,
  [RequestStatus.ERROR]: ViewMode.EOTHER,
}

interface ExportModalViewProps
  extends Pick<
    ExportBodyProps<object>,
    'className' | 'status' | 'onReset' | 'onDownload' | 'onClose'
  > {
  header: MessageKey
  children: ReactNode
}

/** The frame of all exports: how far the report is, and the buttons. */
export const ExportModalView = ({
  className,
  header,
  status,
  onReset,
  onDownload,
  onClose,
  children,
}: ExportModalViewProps) => {
  const buttons = requestToButtonState({ status })
  const mode = MODES[status]
  const isBusy = buttons !== ButtonState.START
  return (
    <Modal className={clsx('ExportModal dialog-card', className)}>
      <ModalHeader modalHeaderLabel={<I18nMessage message={header} />} />
      <ModalContent className="ExportModal__content">
        {mode && (
          <StatusOverlayComponent
            mode={mode}
            showSuccess
            loadingLabel="Creating Report"
            successLabel="Downloading Report"
            noDataLabel="Report is Empty"
            errorLabel="Something went wrong"
          />
        )}
        {children}
      </ModalContent>
      <ModalFooter>
        <Button
          className="button"
          disabled={isBusy}
          label={<I18nMessage message="default.close.label" />}
          onClick={onClose}
        />
        <Button
          className="button"
          disabled={isBusy}
          label={<I18nMessage message="default.button.reset.label" />}
          onClick={onReset}
        />
        <StatefulButton
          usePropState
          mode={buttons}
          buttonClassName="FormModal__saveButton"
          startClassName="FormModal__saveButton_start"
          frontClassName="FormModal__saveButton_content"
          backClassName="FormModal__saveButton_content"
          workingIconClassName="FormModal__saveButton_icon"
          startLabel={<I18nMessage message="default.button.download.label" />}
          onClick={onDownload}
        />
      </ModalFooter>
    </Modal>
  )
}

const FORMATS = [
  [ReportFormat.XLSX, 'timers.export.format.xlsx.label'],
  [ReportFormat.CSV, 'timers.export.format.csv.label'],
] as const

/** The choice between the two kinds of file. */
export const ExportFormatSelector = ({
  format,
  onApply,
}: Pick<ExportBodyProps<object>, 'format' | 'onApply'>) => (
  <fieldset className="ExportModal__section">
    <legend>
      <I18nMessage message="timers.export.format.header.label" />
    </legend>
    <div className="ExportModal__columns">
      {FORMATS.map(([value, label]) => (
        <label key={value} className={clsx('ExportModal__format', value === format && 'selected')}>
          <input
            type="checkbox"
            checked={value === format}
            onChange={() => value !== format && onApply({ format: value })}
          />
          <I18nMessage message={label} />
        </label>
      ))}
    </div>
  </fieldset>
)
