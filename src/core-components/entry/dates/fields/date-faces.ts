import { formatAs, isMoment } from '~/core-utilities/dates'
import '~/core-components/choosing/choice-field.css'
import './date-field.css'

export interface DateFace {
  inputType: 'date' | 'time'
  /** Of a field that opens a dialog. */
  className: string
  /** Stands where there is no date. */
  placeholder: string
  /** The text face. */
  formatDate(value: unknown): string
  /** What the browser's own input wants. */
  renderBrowserDate(value: unknown): string
  readBrowserDate(text: string): Date
}

const buildFormatter =
  (getText: (date: number | Date) => string, placeholder: string) => (value: unknown) =>
    isMoment(value) ? getText(value) : placeholder

const toNumbers = (text: string, separator: string) => text.split(separator).map(Number)

const CLASS_NAME = 'ChoiceField ChoiceField_signed DateField'
const [NO_DATE, NO_TIME] = ['--/--/--', '--:--']

export const DATE_FACE: DateFace = {
  inputType: 'date',
  className: CLASS_NAME,
  placeholder: NO_DATE,
  formatDate: buildFormatter(formatAs.fieldDay, NO_DATE),
  renderBrowserDate: buildFormatter(formatAs.inputDay, ''),
  readBrowserDate(text) {
    const [year = 0, month = 1, day = 1] = toNumbers(text, '-')
    const date = new Date(2000, 0, 1)
    // On the way to 2024 the browser reports the year 2, which a new Date would take for 1902.
    date.setFullYear(year, month - 1, day)
    return date
  },
}

export const TIME_FACE: DateFace = {
  inputType: 'time',
  className: `${CLASS_NAME} DateField_time`,
  placeholder: NO_TIME,
  formatDate: buildFormatter(formatAs.fieldTime, NO_TIME),
  renderBrowserDate: buildFormatter(formatAs.inputTime, ''),
  readBrowserDate(text) {
    const [hour = 0, minute = 0] = toNumbers(text, ':')
    const date = new Date()
    date.setHours(hour, minute, 0, 0)
    return date
  },
}
