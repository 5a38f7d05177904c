import { type CSSProperties, useEffect, useState } from 'react'
import { useTimer } from '~/core-components/helpers'
import { DATE_FORMATS, dayjs, isMoment } from '~/core-utilities/dates'
import { INEXACT, serverNow } from '~/core-utilities/server-time'

const MINUTE = 60_000

interface TimeAgoProps {
  date: Date | number | string | null | undefined
  /** Of the date itself, which stands in place of its distance beyond the cutoff. */
  format?: string
  /** In ms. */
  cutoff?: number
  className?: string
  style?: CSSProperties
}

/** In ms: above 0 for what is over. What has just happened may seem to lie ahead. */
function getAge(date: Date | number) {
  const age = serverNow() - Number(date)
  return Math.abs(age) < INEXACT ? 0 : age
}

const getDistance = (date: Date | number) => Math.abs(getAge(date))

const getText = ({ date, format = DATE_FORMATS.moment, cutoff = 180 * MINUTE }: TimeAgoProps) => {
  if (!isMoment(date)) return '-'
  return getDistance(date) < cutoff
    ? dayjs(date).from(Number(date) + getAge(date))
    : dayjs(date).format(format)
}

/** How long the distance of a date stays true enough; nothing when it is no longer shown. */
function getPause({ date, cutoff = 180 * MINUTE }: TimeAgoProps) {
  const minutes = isMoment(date) ? Math.floor(getDistance(date) / MINUTE) : Number.POSITIVE_INFINITY
  if (minutes >= cutoff / MINUTE) return null
  if (minutes < 2) return 5000
  return minutes < 45 ? MINUTE : 30 * MINUTE
}

/** How long ago a moment was, or how far off it is; beyond some hours the date itself. */
export function TimeAgo(props: TimeAgoProps) {
  const { date, className = '', style } = props
  const [shown, setShown] = useState(() => ({ date, text: getText(props) }))
  if (!Object.is(date, shown.date)) setShown({ date, text: getText(props) })

  const timer = useTimer()
  // biome-ignore lint/correctness/useExhaustiveDependencies: format and cutoff count when a date comes
  useEffect(() => {
    const waitForNext = () => {
      const pause = getPause(props)
      if (pause === null) return
      timer.start(pause, () => {
        setShown({ date, text: getText(props) })
        waitForNext()
      })
    }
    waitForNext()
    return timer.stop
  }, [date, timer])

  return (
    <time
      className={className}
      style={style}
      dateTime={isMoment(date) ? new Date(date).toISOString() : undefined}
    >
      {shown.text}
    </time>
  )
}
