/*
 * Draws the bar above the calendar and keeps no state: steps go out through onNavigate and a
 * chosen view through onView, and the label and view come back as props.
 */
import type { CalendarEvent } from '~/calendar/calendar-task'
import { Button, IconButton } from '~/core-components/buttons/button'
import type { NavigateAction, ToolbarProps, View } from '~/platform/calendar-widget'

/** The way through time, and the choice of how much of it shows. */
export const CalendarToolbar = ({
  label,
  view,
  views,
  localizer: { messages },
  onNavigate,
  onView,
}: ToolbarProps<CalendarEvent>) => {
  // Makes a handler for one action, so the click event is not passed on.
  const go = (action: NavigateAction) => () => onNavigate(action)
  // The messages are also keyed by the names of the views, which gives each view button its label.
  const names = messages as Record<string, string>
  return (
    <div className="CalendarToolbar">
      <Button className="button button-small" label={names.today} onClick={go('TODAY')} />
      <IconButton icon="Back" title={names.previous} onClick={go('PREV')} />
      <IconButton icon="Next" title={names.next} onClick={go('NEXT')} />
      <h2 className="CalendarToolbar__label" aria-live="polite">
        {label}
      </h2>
      <div className="CalendarToolbar__views">
        {(views as View[]).map((name) => (
          <Button
            key={name}
            className="button button-small button-clear CalendarToolbar__view"
            label={names[name]}
            aria-pressed={name === view}
            onClick={() => onView(name)}
          />
        ))}
      </div>
    </div>
  )
}
