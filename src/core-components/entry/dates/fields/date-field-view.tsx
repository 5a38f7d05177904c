/*
 * Draws a date or a time either as the browser's own input or as a button with text. It keeps no
 * state: the face turns the value into text and back, and a new value appears once the owner
 * passes it in.
 */
import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { DATE_FACE, type DateFace, TIME_FACE } from './date-faces'

export interface DateFieldFace {
  value?: Date | number | null
  /** Says what the date is for where it is read out. */
  label?: string
  /**
   * With it onClick goes unused; without it onSelectDate does.
   */
  useNative?: boolean
  className?: string
  onClick: MouseEventHandler
  onSelectDate?(date: Date | null): void
}

/**
 * An aria-label replaces the button's content when read out, so the date is repeated behind the
 * label.
 */
const DateFieldView = ({
  face,
  value,
  label,
  useNative,
  className,
  onClick,
  onSelectDate,
}: DateFieldFace & { face: DateFace }) =>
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
      className={clsx(face.className, className)}
      onClick={onClick}
    >
      {face.formatDate(value)}
    </button>
  )

export const DatePickerView = (props: DateFieldFace) => (
  <DateFieldView {...props} face={DATE_FACE} />
)
export const TimePickerView = (props: DateFieldFace) => (
  <DateFieldView {...props} face={TIME_FACE} />
)
