/*
 * Puts a length held in minutes into words and lets it be edited as a number with a unit. The task
 * stores only the minutes; the unit lives in the controller and is first derived from the stored
 * length. Typing writes minutes into the task, and picking a unit turns the shown number into
 * minutes of that unit, so both end in the same clamping setter.
 */
import type angular from 'angular'
import {
  convertFromMinutes,
  convertToMinutes,
  type DurationUnit,
  getDurationUnit,
  MINUTES_IN_YEAR,
} from '~/core-components/entry/durations'

interface Lasting {
  duration?: number | null
}

/** The units that can be chosen, as the platform names them. */
const UNITS = { minutes: 'minute', hours: 'hour', days: 'day', weeks: 'week' } as const

type ShownUnit = keyof typeof UNITS

const isShown = (unit: string): unit is ShownUnit => Object.hasOwn(UNITS, unit)

/** "7 hours", in the unit that the number reads best in. */
export function describeDuration(minutes?: number | null) {
  const unit = getDurationUnit(minutes)
  // No length, zero and a unit outside the table all give null, for which the template shows a
  // dash.
  if (!minutes || !isShown(unit)) return null
  return new Intl.NumberFormat(undefined, {
    style: 'unit',
    unit: UNITS[unit],
    unitDisplay: 'long',
    maximumFractionDigits: 2,
  }).format(convertFromMinutes(minutes, unit) ?? 0)
}

class TaskDurationController {
  declare task?: Lasting
  readonly units = Object.keys(UNITS).map((id) => ({
    id,
    label: `forms.duration.options.units.${id}.label`,
  }))
  private shownUnit: DurationUnit = 'hours'

  $onInit() {
    const unit = getDurationUnit(this.task?.duration)
    // When the length yields 'default', the field keeps hours as its unit.
    if (unit !== 'default') this.shownUnit = unit
  }

  get unit() {
    return this.shownUnit
  }

  /** What was typed keeps its number: 6 hours become 6 days. */
  set unit(unit) {
    // The number has to be read before the unit is replaced: 360 minutes shown as hours give 6,
    // and that 6 is then taken in the new unit.
    const number = convertFromMinutes(this.minutes, this.shownUnit)
    this.shownUnit = unit
    this.minutes = convertToMinutes(number, unit) ?? null
  }

  get minutes() {
    return this.task?.duration ?? null
  }

  set minutes(value) {
    // Null and 0 pass as they are; other numbers are held between 0 and a year, so -5 becomes 0.
    // Without a task nothing is written.
    if (this.task) this.task.duration = value && Math.min(Math.max(value, 0), MINUTES_IN_YEAR)
  }

  get text() {
    return describeDuration(this.minutes)
  }
}

/**
 * `<task-duration model="vm.task" is-editing="true">` shows how long a task takes, and writes another
 * length straight into it.
 */
export const taskDuration = (): angular.IDirective => ({
  restrict: 'E',
  scope: {},
  bindToController: { task: '<model', isEditing: '<', viewClass: '@', editClass: '@' },
  controller: TaskDurationController,
  controllerAs: 'taskDuration',
  template: `
    <div class="FormField" ng-class="taskDuration.isEditing ? taskDuration.editClass : taskDuration.viewClass">
      <span class="FormField__title">{{ ::'forms.duration.header.label' | translate }}</span>
      <span class="FormField__value" ng-if="!taskDuration.isEditing">{{ taskDuration.text || '-' }}</span>
      <span class="field-parts" ng-if="taskDuration.isEditing">
        <input decimal-number
          aria-label="{{ ::'forms.duration.header.label' | translate }}"
          ng-model="taskDuration.minutes" duration-formatter="{{ taskDuration.unit }}">
        <popover-select ng-model="taskDuration.unit"
          options="unit.id as (unit.label | translate) for unit in taskDuration.units"></popover-select>
      </span>
    </div>`,
})
