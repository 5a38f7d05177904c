/*
 * Puts a calendar and time sliders side by side as two tabs that edit one moment. Both get the
 * same moment and report to the same onChange, so the owner must pass the new moment back for
 * either to show it. The only state here is which tab is active.
 */
import { clsx } from 'clsx'
import { type ComponentProps, type MouseEvent, useState } from 'react'
import { Button } from '~/core-components/buttons/button'
import type { Dayjs } from '~/core-utilities/dates'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { Calendar } from './calendar'
import { TimeSliders } from './time-sliders'

/**
 * The onChange of a div takes an event, so it is left out to make room for one that takes a
 * moment.
 */
interface QuorvelProps extends Omit<ComponentProps<'div'>, 'onChange'> {
  prevMonthIcon?: string
  nextMonthIcon?: string
  includeDate?: boolean
  /**
   * The tab buttons appear only when date and time are both included.
   */
  includeTime?: boolean
  moment: Dayjs
  minStep?: number
  hourStep?: number
  onChange?(moment: Dayjs): void
  /** Without it there is no Save button. */
  onSave?(): void
}

/**
 * A position in this list is the number of its tab, so the order must match DATE and TIME below.
 */
const TABS: readonly { icon: string; label: MessageKey }[] = [
  { icon: 'ion-android-calendar', label: 'default.date.label' },
  { icon: 'ion-android-time', label: 'default.time.label' },
]
const [DATE, TIME] = [0, 1]

/** Edits a moment: its date on one tab, its time of day on the other. */
export function Quorvel({
  className,
  prevMonthIcon = 'ion-chevron-left',
  nextMonthIcon = 'ion-chevron-right',
  includeDate,
  includeTime,
  moment,
  minStep,
  hourStep,
  onChange = () => {},
  onSave,
  ...rest
}: QuorvelProps) {
  // Read on the first render only: a later change of includeDate does not switch the tab. Without
  // a date the time tab is shown, and no button leads away from it.
  const [tab, setTab] = useState(includeDate ? DATE : TIME)
  // Both panes stay mounted and differ only by this class, so what they hold survives a change of
  // tab.
  const getTabClass = (index: number) =>
    clsx('Quorvel__tab', tab === index && 'Quorvel__tab_active')
  const save = (event: MouseEvent) => {
    // Keeps the click from also doing what the browser would by default, such as sending a form
    // around it.
    event.preventDefault()
    onSave?.()
  }
  return (
    <div {...rest} className={clsx('Quorvel', className)}>
      {includeDate && includeTime && (
        <div className="Quorvel__options">
          {TABS.map(({ icon, label }, index) => (
            <Button
              key={label}
              className={clsx(
                'Quorvel__optionsButton',
                tab === index && 'Quorvel__optionsButton_active',
              )}
              iconClass={icon}
              label={<I18nMessage message={label} />}
              aria-pressed={tab === index}
              onClick={(event) => {
                event.preventDefault()
                setTab(index)
              }}
            />
          ))}
        </div>
      )}
      <div className="Quorvel__tabs">
        <Calendar
          className={getTabClass(DATE)}
          moment={moment}
          onChange={onChange}
          prevMonthIcon={prevMonthIcon}
          nextMonthIcon={nextMonthIcon}
        />
        <TimeSliders
          className={getTabClass(TIME)}
          moment={moment}
          onChange={onChange}
          minStep={minStep}
          hourStep={hourStep}
        />
      </div>
      {onSave && (
        <Button
          className="button button-primary Quorvel__saveButton"
          iconClass="ion-checkmark"
          label={<I18nMessage message="default.save.label" />}
          onClick={save}
        />
      )}
    </div>
  )
}
