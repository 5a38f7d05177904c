/*
 * Draws the dialog that exports share: a heading, the fields of the particular export, and buttons
 * to close, reset and download. The request's status alone decides how it looks: it is turned once
 * into an overlay over the content and once into the state of the buttons. The view keeps no
 * state, so a press only reaches the caller's handlers, and the change comes back through the
 * props. The format choice is a separate piece that an export can place among its children.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState, ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { RequestStatus } from '~/state/enums'
import type { ExportBodyProps } from '~/state/exports/export-handlers'
import { ReportFormat } from '~/state/exports/export-state'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { requestToButtonState } from '~/state/requests/button-state'
import './export-dialog.css'

/**
 * Null means that no overlay is drawn, so the fields stay in plain view while nothing has been
 * asked for. As a Record over the whole enum, it stops compiling when a status is added without a
 * decision here.
 */
const MODES: Record<RequestStatus, ViewMode | null> = {
  [RequestStatus.PENDING]: null,
  [RequestStatus.IS_FETCHING]: ViewMode.LOADING,
  [RequestStatus.SUCCESS]: ViewMode.SUCCESS,
  [RequestStatus.NO_RESULTS]: ViewMode.NO_DATA,
  [RequestStatus.ERROR]: ViewMode.EOTHER,
}

/**
 * Picked from the props of an export's body, so a change of those types reaches this frame too.
 */
interface ExportModalViewProps
  extends Pick<
    ExportBodyProps<object>,
    'className' | 'status' | 'onReset' | 'onDownload' | 'onClose'
  > {
  /**
   * A key of the message table and not a finished text; the frame translates it.
   */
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
  // Anything but START counts as busy, the states after an answer included. Close and Reset then
  // stay disabled until the request is back at its start, not just until the report has arrived.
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

/**
 * The order here is the order on the screen. `as const` keeps the labels as literal keys, which a
 * plain string type would lose. The boxes drawn from it behave as one choice: with CSV chosen, a
 * press on XLSX calls `onApply({ format: XLSX })`, while a press on CSV calls nothing and leaves
 * it ticked, since `checked` follows `format`.
 */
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
