/*
 * Draws the dialog that exports working time: what it is for, the file format, and two optional
 * limits by day. It keeps no state of its own. A `LimitField` builds a whole new `DateRange` from
 * the one it was given, and `TimerExport` hands that to `onApply` within the other filter options,
 * so a change shows once new props arrive.
 */
import { DatePicker } from '~/core-components/entry/dates'
import { ExportFormatSelector, ExportModalView } from '~/core-components/list-export/export-dialog'
import { dayjs } from '~/core-utilities/dates'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import type { ExportBodyProps } from '~/state/exports/export-handlers'
import {
  type DateRange,
  getLastMidnight,
  type TimerExportFilter,
  type TimerExportTarget,
} from '~/timers/timer-export-state'
import './timer-export-dialog.css'

/**
 * Ties together the two keys of a `DateRange` that belong to one limit, so that a single component
 * can serve both.
 */
interface Limit {
  label: MessageKey
  flag: 'useAfter' | 'useBefore'
  date: 'afterDate' | 'beforeDate'
  /** What it is each time that it is switched on. */
  getStart(): Date
}

const LIMITS: Limit[] = [
  {
    label: 'tasks.filters.date.after.label',
    flag: 'useAfter',
    date: 'afterDate',
    getStart: getLastMidnight,
  },
  {
    label: 'tasks.filters.date.before.label',
    flag: 'useBefore',
    date: 'beforeDate',
    // Worked out when the limit is switched on, not when the module loads, so a page left open
    // overnight still begins with the current day.
    getStart: () => dayjs().startOf('day').toDate(),
  },
]

interface LimitFieldProps {
  limit: Limit
  range: DateRange
  onChange(range: DateRange): void
}

const LimitField = ({ limit, range, onChange }: LimitFieldProps) => {
  const { label, flag, date, getStart } = limit
  const isUsed = range[flag]
  const toggle = () => {
    // The date is taken out first, so a limit that is switched off leaves no date behind.
    // Switching it on again begins with `getStart()`, not with the former choice: 10 March is
    // forgotten once the box has been cleared.
    const { [date]: _former, ...others } = range
    onChange({ ...others, [flag]: !isUsed, ...(!isUsed && { [date]: getStart() }) })
  }
  const choose = (picked: Date | null) => {
    // Both limits are the beginning of a day.
    const chosen = picked && dayjs(picked).startOf('day').toDate()
    // Compared by time, since two `Date` objects are never the same object. With 9 March 0:00 in
    // the range, picking 9 March 16:42 gives the same midnight and reports nothing. A null choice
    // where no date was set is no change either, as both sides are undefined.
    if (chosen?.getTime() !== range[date]?.getTime()) onChange({ ...range, [date]: chosen })
  }
  return (
    <div className="TimerExport__limit">
      <label className="form-tick">
        <input type="checkbox" checked={isUsed} onChange={toggle} />
        <I18nMessage message={label} />
      </label>
      <fieldset disabled={!isUsed}>
        <DatePicker value={range[date]} onChange={choose} />
      </fieldset>
    </div>
  )
}

type TargetData = TimerExportTarget['targetData']

/**
 * `heading` and `parentHeading` are translated texts, filled in from the list below; the caller
 * passes the target data alone.
 */
const Target = I18nComponent(
  ({
    name,
    parentName,
    heading,
    parentHeading,
  }: TargetData & Record<'heading', string> & { parentHeading: string | null }) => (
    <div className="TimerExport__target">
      <p>{heading}</p>
      <b>{name}</b>
      {parentHeading && (
        <p>
          {parentHeading} {parentName}
        </p>
      )}
    </div>
  ),
  [
    {
      code: 'timers.export.subheader.label',
      prop: 'heading',
      params: ({ typeName }: TargetData) => ({ typeName }),
    },
    {
      prop: 'parentHeading',
      // Without a `parentType` there is no message, and the paragraph for the parent is left out.
      dynamic: ({ parentType }: TargetData) =>
        parentType && { code: 'timers.export.parent.label', params: { parentType } },
    },
  ],
)

/**
 * The limits appear only once `filterOptions` are there, since a `LimitField` reads its range
 * without a check.
 */
export const TimerExport = (props: ExportBodyProps<TimerExportTarget, TimerExportFilter>) => {
  const { targetData, filterOptions, onApply } = props
  return (
    <ExportModalView {...props} header="timers.export.header.label">
      {targetData && <Target {...targetData} />}
      <ExportFormatSelector {...props} />
      <fieldset className="ExportModal__section">
        <legend>
          <I18nMessage message="tasks.filters.date.subheader.label" />
        </legend>
        <div className="ExportModal__columns">
          {filterOptions &&
            LIMITS.map((limit) => (
              <LimitField
                key={limit.flag}
                limit={limit}
                range={filterOptions.dateRange}
                onChange={(dateRange) =>
                  onApply({ filterOptions: { ...filterOptions, dateRange } })
                }
              />
            ))}
        </div>
      </fieldset>
    </ExportModalView>
  )
}
