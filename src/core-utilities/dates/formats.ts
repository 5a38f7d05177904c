import dayjs, { type Dayjs } from 'dayjs'
import localizedFormat from 'dayjs/plugin/localizedFormat'

dayjs.extend(localizedFormat)

/**
 * How dates are written, by purpose. Where members read a day, its month is a word: 3/4 is another day
 * in Berlin than in Boston.
 */
export const DATE_FORMATS = {
  /** Mar 5, 2018 */
  day: 'll',
  /** Mar 5, 2018 2:30 PM */
  moment: 'lll',
  /** March 5, 2018 2:30 PM */
  longMoment: 'LLL',
  /** Mar 5, 2018 2:30:15 PM */
  exactMoment: 'MMM D, YYYY h:mm:ss A',
  /** 2:30 PM */
  time: 'LT',
  /** March 2018 */
  month: 'MMMM YYYY',
  /** Of the days in a calendar, for those who hear it: 5 March 2018 */
  spokenDay: 'D MMMM YYYY',
  /** Above the work of a day: Mon Mar 05 */
  agendaDay: 'ddd MMM DD',
  /** Above a calendar: Monday Mar 05, 2018 */
  chosenDay: 'dddd MMM DD, YYYY',
  /** In a list of chats: Mar 5 at 14:30 */
  chatMoment: 'MMM D [at] H:mm',

  // As little as there is room for
  pinDay: 'M/D',
  fieldDay: 'M/D/YY',
  fieldTime: 'hh:mm A',
  fileMoment: 'l LT',
  answerDay: 'MM-DD-YYYY',
  answerTime: 'HH:mm',

  // Read by programs
  inputDay: 'YYYY-MM-DD',
  inputTime: 'HH:mm',
  planDay: 'MM/DD/YYYY',
  planMoment: 'MM/DD/YYYY h:mm A',
  fileName: 'MM-DD-YYYY',
  photo: 'YYYY:MM:DD HH:mm:ss',
} as const

/** The time that is read off the clocks here: "Central European Time". */
export const getZoneName = () =>
  new Intl.DateTimeFormat('en', { timeZoneName: 'longGeneric' })
    .formatToParts()
    .find(({ type }) => type === 'timeZoneName')?.value ?? ''

type DatePurpose = keyof typeof DATE_FORMATS

type Shown = number | Date | Dayjs

interface Written {
  text: string
  /** From UTC, of the clock that it was written for: members travel. */
  offset: number
}

/**
 * Works each text out once: of a number by its value, of an object by its identity. So a date object
 * that has been shown is not to be changed.
 */
function buildFormatter(format: string) {
  const [ofNumbers, ofObjects] = [new Map<unknown, Written>(), new WeakMap<object, Written>()]
  return (date: Shown) => {
    const cache = typeof date === 'number' ? ofNumbers : ofObjects
    const known = cache.get(date as never)
    const offset = new Date(Number(date)).getTimezoneOffset()
    if (known?.offset === offset) return known.text
    const text = dayjs(date).format(format)
    cache.set(date as never, { text, offset })
    return text
  }
}

/** `formatAs.day(task.submittedOn)` */
export const formatAs = Object.fromEntries(
  Object.entries(DATE_FORMATS).map(([purpose, format]) => [purpose, buildFormatter(format)]),
) as Record<DatePurpose, (date: Shown) => string>
