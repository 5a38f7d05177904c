/*
 * Lays out the looks of statuses in rows: pills, marks, icon classes, schedule states and the
 * options of a status list. Pills and marks are drawn from the app's own status lists, so a status
 * added there appears here by itself. The icon, schedule and option rows are drawn from the tables
 * below, which have to be kept up by hand.
 */
import { StatusMark, StatusPill } from '~/core-components/marks/statuses'
import { PROJECT_STATUSES } from '~/projects/project-status'
import { TASK_STATUSES } from '~/tasks/task-status'
import type { Section } from '../section'

/**
 * The icon class is also the React key, so a class may occur only once.
 */
const STATES = [
  ['orlin-scheduled', 'Scheduled'],
  ['orlin-imminent', 'Upcoming'],
  ['orlin-overdue', 'Past due'],
  ['orlin-unscheduled', 'Not Scheduled'],
  ['orlin-schedule-complete', 'Complete'],
  ['orlin-schedule-cancelled', 'Cancelled'],
] as const

/**
 * The second class is added to the first, not put in its place: the pair for pending gives "icon
 * orlin-pending" and then "icon orlin-pending status-pending-active". An entry may hold two
 * classes, as the approved one does.
 */
const ICONS = [
  ['orlin-pending', 'status-pending-active'],
  ['ion-ios-gear', 'status-inprogress-active'],
  ['orlin-submitted', 'status-submitted-active'],
  ['status-rejected', 'status-rejected-active'],
  ['orlin-complete status-approved', 'status-approved-active'],
  ['status-cancelled', 'status-cancelled-active'],
] as const

/**
 * The first value is appended to "selector-item-status-", and a space in it starts another class:
 * the rejected option gets both selector-item-status-rejected and selector-item-status-disabled.
 * The suffix "-active" also decides the check mark, so it has to end the string; here only
 * in_progress-active gets one.
 */
const OPTIONS = [
  ['cancelled', 'Cancelled'],
  ['pending', 'Pending'],
  ['in_progress-active', 'In Progress'],
  ['submitted', 'Submitted'],
  ['rejected selector-item-status-disabled', 'Rejected'],
  ['approved selector-item-status-disabled', 'Approved'],
] as const

export const section: Section = {
  name: 'Statuses',
  group: 'Foundations',
  render: () => (
    <>
      <h3 className="Showcase__caption">Tasks and requirements</h3>
      <div className="Showcase__row">
        {TASK_STATUSES.map((status) => (
          <StatusPill key={status} status={status} />
        ))}
      </div>
      <h3 className="Showcase__caption">Projects and assets in projects</h3>
      <div className="Showcase__row">
        {PROJECT_STATUSES.map((status) => (
          <StatusPill key={status} status={status} />
        ))}
      </div>
      <h3 className="Showcase__caption">Marks, as in rows</h3>
      <div className="Showcase__row">
        {TASK_STATUSES.map((status) => (
          <StatusMark key={status} status={status} />
        ))}
      </div>
      <h3 className="Showcase__caption">Icon classes: one among others, and the current one</h3>
      <div className="Showcase__row">
        {ICONS.map(([icon, active]) => (
          <span key={icon} className="Showcase__row">
            <i className={`icon ${icon}`} />
            <i className={`icon ${icon} ${active}`} />
          </span>
        ))}
      </div>
      <h3 className="Showcase__caption">Schedule</h3>
      <div className="Showcase__row">
        {STATES.map(([icon, label]) => (
          <span key={icon}>
            <i className={`icon ${icon}`} /> {label}
          </span>
        ))}
      </div>
      <h3 className="Showcase__caption">The list of a choice</h3>
      <div className="list">
        {OPTIONS.map(([status, label]) => (
          <button
            key={status}
            type="button"
            className={`item item-icon-right selector-item-status-${status}`}
          >
            <span>{label}</span>
            {status.endsWith('-active') && <i className="icon ion-checkmark options-check" />}
          </button>
        ))}
      </div>
    </>
  ),
}
