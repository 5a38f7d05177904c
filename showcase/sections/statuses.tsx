import type { Section } from '../section'

const STATES = [
  ['past_due', 'orlin-overdue', 'Past due'],
  ['imminent', 'orlin-imminent orlin-imminent-active', 'Due soon'],
  ['scheduled', 'orlin-scheduled orlin-scheduled-active', 'Scheduled'],
  ['not_scheduled', 'orlin-unscheduled orlin-unscheduled-active', 'Not scheduled'],
  ['complete', 'orlin-schedule-complete', 'Complete'],
  ['cancelled', 'orlin-schedule-cancelled', 'Cancelled'],
] as const

const STATUSES = [
  ['orlin-pending', 'status-pending-active', 'Pending'],
  ['ion-ios-gear', 'status-inprogress-active', 'In progress'],
  ['orlin-submitted', 'status-submitted-active', 'Submitted'],
  ['status-rejected', 'status-rejected-active', 'Rejected'],
  ['orlin-complete status-approved', 'status-approved-active', 'Approved'],
  ['status-cancelled', 'status-cancelled-active', 'Cancelled'],
] as const

const OPTIONS = [
  ['cancelled', 'Cancelled'],
  ['pending', 'Pending'],
  ['in_progress', 'In progress'],
  ['submitted-active', 'Submitted'],
  ['has_rejection', 'Has rejection'],
  ['rejected', 'Rejected'],
  ['approved selector-item-status-disabled', 'Approved'],
] as const

export const section: Section = {
  name: 'Statuses',
  group: 'Foundations',
  render: () => (
    <>
      <h3 className="Showcase__caption">When work is due</h3>
      <div className="list card">
        {STATES.map(([state, icon, label]) => (
          <div key={state} className={`item item-icon-left ${state}`}>
            <i className={`icon ${icon}`} />
            {label}
          </div>
        ))}
      </div>
      <h3 className="Showcase__caption">How far it is: one among others, and the current one</h3>
      <div className="Showcase__grid">
        {STATUSES.map(([icon, active, label]) => (
          <div key={label} className="Showcase__row">
            <i className={`icon ${icon}`} />
            <i className={`icon ${icon} ${active}`} />
            {label}
          </div>
        ))}
      </div>
      <h3 className="Showcase__caption">Status selector</h3>
      <div className="list card">
        {OPTIONS.map(([status, label]) => (
          <button
            key={status}
            type="button"
            className={`item item-icon-right selector-item-status-${status}`}
          >
            {label}
            {status.endsWith('-active') && <i className="icon ion-checkmark options-check" />}
          </button>
        ))}
      </div>
    </>
  ),
}
