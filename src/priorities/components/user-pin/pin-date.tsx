/*
 * Prints the date column of a row: a sign or the due label, then the day, then the time if the
 * task has one. It formats what it is given; which date counts is settled by the caller.
 */
import { SvgIcon } from '~/core-components/marks/icons'
import { formatAs, isMoment } from '~/core-utilities/dates'

interface PinDateTexts {
  defaultDueLabel?: string
  defaultNALabel?: string
}

const ICONS = { submitted: 'ArrowUp', approved: 'Check', cancelled: 'Close' } as const

/**
 * Looks among own keys only, so a status such as "constructor" does not find something inherited.
 * A missing status or one without a sign, such as "in_progress", gives null, and the due label is
 * shown instead.
 */
const iconOf = (status?: string) =>
  status && Object.hasOwn(ICONS, status) ? ICONS[status as keyof typeof ICONS] : null

interface PinDateProps extends PinDateTexts {
  status?: string
  date?: number | Date | null
  useTime?: boolean
}

/** When a task is due or, with a sign for what happened, when it was done or called off. */
export const PinDate = ({
  status,
  date,
  useTime,
  defaultDueLabel,
  defaultNALabel,
}: PinDateProps) => {
  const icon = iconOf(status)
  // Whatever isMoment turns down becomes null, which shows the label for no date and leaves out
  // the time, even with useTime set.
  const moment = isMoment(date) ? date : null
  return (
    <span className="UserPin__date">
      {icon ? <SvgIcon icon={icon} /> : <span>{defaultDueLabel}</span>}
      <b>{moment ? formatAs.pinDay(moment) : defaultNALabel}</b>
      {moment && useTime && <span className="UserPin__time">{formatAs.time(moment)}</span>}
    </span>
  )
}
