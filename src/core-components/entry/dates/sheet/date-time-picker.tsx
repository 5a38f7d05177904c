/*
 * Shows a sheet in which a moment is edited as a draft and handed over only on Save.
 * DateTimePicker holds the draft; the view passes it to Quorvel, whose changes come back through
 * onUpdate and replace it. Save turns the draft into epoch milliseconds for the owner, while
 * Cancel and Clear go to the owner directly and leave the draft as it is.
 */
import { type MouseEvent, useRef, useState } from 'react'
import { Button } from '~/core-components/buttons/button'
import { useWhenHidden } from '~/core-components/helpers'
import { DialogLayer } from '~/core-components/overlays/dialog-layer'
import { type Dayjs, dayjs, toNoon } from '~/core-utilities/dates'
import { I18nComponent } from '~/core-utilities/i18n'
import { Quorvel } from './quorvel'
import './date-time-picker.css'

interface SheetProps {
  includeDate: boolean
  includeTime: boolean
  /** Without an event when the sheet is left by Escape, the back button or another page. */
  onCancel(event?: MouseEvent): void
  onClear(event: MouseEvent): void
}

interface SheetFace extends SheetProps {
  moment: Dayjs
  onUpdate(moment: Dayjs): void
  /**
   * Means Save and carries nothing, since the draft has already arrived through onUpdate.
   */
  onChange(): void
  cancelLabel: string
  clearLabel: string
}

export function BaseDateTimePickerView({
  moment,
  includeDate,
  includeTime,
  onUpdate,
  onChange,
  onCancel,
  onClear,
  cancelLabel,
  clearLabel,
}: SheetFace) {
  const place = useRef<HTMLSpanElement>(null)
  // The arrow passes no argument, which lets the owner tell this from a press of Cancel, whose
  // click event is handed on.
  useWhenHidden(place, () => onCancel())
  return (
    <>
      <span ref={place} className="DateTimePicker__place" />
      <DialogLayer
        className="DateTimePicker__backdrop"
        focusFirstInput={false}
        onDismiss={() => onCancel()}
      >
        <div className="DateTimePicker">
          <h2 className="DateTimePicker__header">
            <span className="DateTimePicker__weekday">{moment.format('dddd')}</span>
            <span className="DateTimePicker__month">{moment.format('MMM')}</span>
            <span className="DateTimePicker__day">{moment.format('D')}</span>
            <span className="DateTimePicker__year">{moment.format('YYYY')}</span>
          </h2>
          <Quorvel
            moment={moment}
            includeDate={includeDate}
            includeTime={includeTime}
            onChange={onUpdate}
            onSave={onChange}
          />
          <div className="DateTimePicker__buttonWrapper">
            <Button
              className="button DateTimePicker__bottomButton"
              label={cancelLabel}
              onClick={onCancel}
            />
            <Button
              className="button DateTimePicker__bottomButton"
              label={clearLabel}
              onClick={onClear}
            />
          </div>
        </div>
      </DialogLayer>
    </>
  )
}

/**
 * Fills in both labels from their message codes, so DateTimePicker does not pass them.
 */
export const DateTimePickerView = I18nComponent(BaseDateTimePickerView, [
  { prop: 'cancelLabel', code: 'default.cancel.label' },
  { prop: 'clearLabel', code: 'default.clear.label' },
])

interface DateTimePickerProps extends SheetProps {
  /** In epoch milliseconds. Without one the sheet starts from now. */
  value?: number | null
  onChange(change: { value: number }): void
}

/**
 * dayjs takes undefined for now but makes an invalid date of null, hence the fallback. A value of
 * 0 also starts from now.
 */
const start = (value: DateTimePickerProps['value']) => dayjs(value || undefined)

/**
 * Edits a moment over the page; without a time of day it gives the noon of a day, as which days are kept.
 * It tells its owner each outcome, and the owner takes it away.
 */
export function DateTimePicker({ value, onChange, ...sheet }: DateTimePickerProps) {
  // The value is kept beside the draft to show which one the draft was started from.
  const [edited, setEdited] = useState(() => ({ value, moment: start(value) }))
  // A new value from the owner discards the edits. Setting state during rendering makes React
  // render again at once, before the old draft is shown. Object.is counts NaN as equal to itself;
  // with !== a NaN would set the state again without end.
  if (!Object.is(value, edited.value)) setEdited({ value, moment: start(value) })
  const save = () => {
    const chosen = edited.moment.toDate()
    // Without a time of day, a draft of March 5, 17:40 is handed over as March 5, 12:00.
    onChange({ value: (sheet.includeTime ? chosen : toNoon(chosen)).getTime() })
  }
  return (
    <DateTimePickerView
      {...sheet}
      moment={edited.moment}
      onUpdate={(moment) => setEdited({ value, moment })}
      onChange={save}
    />
  )
}
