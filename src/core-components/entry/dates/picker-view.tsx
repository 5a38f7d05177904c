/*
 * Draws a date or a time as a browser input or as a text button, with the face doing the
 * formatting and the parsing. The value stays with the owner, who hears of a change through
 * onSelectDate from the input and of a click through onClick from the button.
 */
import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { DATE_FACE, type PickerFace, TIME_FACE } from './picker-faces'
import './picker-view.css'

export interface PickerViewProps {
  value?: Date | number | null
  /** Says what the date is for where it is read out. */
  label?: string
  useNative?: boolean
  className?: string
  onClick: MouseEventHandler
  /**
   * Gets null when the input is emptied, so an empty text never reaches the parser.
   */
  onSelectDate?(date: Date | null): void
}

/**
 * Only the button carries the PickerText class; the input has just the caller's.
 */
const PickerView = ({
  face,
  value,
  label,
  useNative,
  className,
  onClick,
  onSelectDate,
}: PickerViewProps & { face: PickerFace }) =>
  useNative ? (
    <input
      type={face.inputType}
      aria-label={label}
      className={className}
      value={face.renderBrowserDate(value)}
      onChange={({ target }) =>
        onSelectDate?.(target.value ? face.readBrowserDate(target.value) : null)
      }
    />
  ) : (
    <button
      type="button"
      aria-label={label && `${label} ${face.formatDate(value)}`}
      className={clsx('PickerText', className)}
      onClick={onClick}
    >
      {face.formatDate(value)}
    </button>
  )

export const DatePickerView = (props: PickerViewProps) => <PickerView {...props} face={DATE_FACE} />
export const TimePickerView = (props: PickerViewProps) => <PickerView {...props} face={TIME_FACE} />
