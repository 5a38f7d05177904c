/*
 * Builds the markup of the date and the time dialog as AngularJS template strings, put together
 * once when the module loads. One frame takes a header and a content and closes both dialogs with
 * the same footer. The buttons act through dialog, the controller's alias, and mostly on
 * dialog.picker, whose fields the bindings read again after a click. Types do not reach into these
 * strings, so a picker member that is renamed must be renamed here too.
 */
import { text } from '~/core-components/template-text'
import { DATE_FORMATS } from '~/core-utilities/dates'
import type { MessageKey } from '~/i18n/en'

/**
 * The call is pasted after "dialog.picker.", so it must be a complete one. In both dialogs the
 * first argument of init is the small unit and the second the large one: init(0, -1) goes back a
 * year or an hour. Two zeros would not step but start again from the value.
 */
const step = (sign: string, call: string, name: MessageKey) => `
  <button type="button" class="button button-clear button-icon" ng-click="dialog.picker.${call}"
    aria-label="${text(name)}">${sign}</button>`

/**
 * Clear and Set both end in the picker's onSelect, with null or the chosen date, while Cancel goes
 * around the picker and leaves its value alone.
 */
const FOOTER = `
  <div class="button-bar dark-button fixed-bottom-modal">
    <button type="button" class="button" ng-click="dialog.cancel()">${text('default.cancel.label')}</button>
    <button type="button" class="button" ng-click="dialog.picker.clear()">${text('default.clear.label')}</button>
    <button type="button" class="button button-primary" ng-click="dialog.picker.select()">${text('datepicker.set')}</button>
  </div>`

/**
 * Header and content go in without escaping, so both must be finished markup.
 */
const frame = (header: string, content: string) => `
  <div class="transparent-modal">
    <div class="card modal-auto-centered picker-modal-inner">
      ${header}
      <div class="picker-modal-content">${content}</div>
      ${FOOTER}
    </div>
  </div>`

/**
 * Rows and days are tracked by index, so a step to another month refills the same 42 buttons
 * instead of building new ones. setSelected compares cells by identity and therefore needs the day
 * object itself. For a day that is not selected, "|| undefined" makes ng-attr leave the attribute
 * out, where false would be written as text.
 */
export const DATE_TEMPLATE = frame(
  `<button type="button" class="picker-modal-header" ng-click="dialog.picker.select()">
    <span class="title" ng-bind="dialog.picker.selected.format('${DATE_FORMATS.chosenDay}')"></span>
  </button>`,
  `<div class="datepicker">
    <div>
      ${step('&laquo;', 'init(0, -1)', 'datepicker.previous.year')}
      ${step('&lsaquo;', 'init(-1, 0)', 'datepicker.previous.month')}
      <button type="button" class="title" ng-click="dialog.picker.today()"
        title="${text('datepicker.today')}" ng-bind="dialog.picker.viewTitle" aria-live="polite"></button>
      ${step('&rsaquo;', 'init(1, 0)', 'datepicker.next.month')}
      ${step('&raquo;', 'init(0, 1)', 'datepicker.next.year')}
    </div>
    <table class="MonthGrid">
      <thead>
        <tr><th ng-repeat="name in dialog.picker.daysOfWeek" ng-bind="name"></th></tr>
      </thead>
      <tbody>
        <tr ng-repeat="week in dialog.picker.weeks track by $index" ng-class="{ current: week.current }">
          <td ng-repeat="day in week.days track by $index"
            ng-class="{ active: day.active, selected: day.selected, today: day.today }">
            <button type="button" ng-click="dialog.picker.setSelected(day)" ng-disabled="!day.active"
              aria-pressed="{{day.selected}}" aria-label="{{day.name}}"
              ng-attr-data-first-focus="{{day.selected || undefined}}" ng-bind="day.day"></button>
          </td>
        </tr>
      </tbody>
    </table>
  </div>`,
)

/**
 * The list names an array of the picker's clock and the part a key of its time, so the two must
 * belong together, as hours and h do. A click makes setClock build new cell objects; tracking by
 * index keeps the buttons in place all the same.
 */
const cells = (heading: string, list: string, part: string, shown = 'cell.value') => `
  <h3 class="item-divider">${heading}</h3>
  <div class="timepicker__cells timepicker__cells_${part}">
    <button type="button" class="active" ng-repeat="cell in dialog.picker.clock.${list} track by $index"
      ng-class="{ selected: cell.selected }" aria-pressed="{{cell.selected}}"
      ng-click="dialog.picker.setSelected('${part}', cell)" ng-bind="${shown}"></button>
  </div>`

/**
 * The preview lies inside a header that cancels on a click, so without stopPropagation its click
 * would select and then cancel as well. It shows the exact minute while the cells go in fives: at
 * 58 the cell 00 is marked, since 58 / 5 rounds to 12 and 60 % 60 is 0.
 */
export const TIME_TEMPLATE = frame(
  `<div class="picker-modal-header" ng-click="dialog.cancel()">
    <h2 class="title">${text('timepicker.set.time')}</h2>
    <button type="button" class="timepicker__preview" ng-bind="dialog.picker.selected.format('${DATE_FORMATS.time}')"
      ng-click="dialog.picker.select(); $event.stopPropagation()" aria-live="polite"></button>
  </div>`,
  `<div class="datepicker">
    <div>
      ${step('&laquo;', 'init(0, -1)', 'timepicker.previous.hour')}
      ${step('&lsaquo;', 'init(-1, 0)', 'timepicker.previous.minute')}
      <button type="button" class="title" ng-click="dialog.picker.now()">${text('timepicker.now')}</button>
      ${step('&rsaquo;', 'init(1, 0)', 'timepicker.next.minute')}
      ${step('&raquo;', 'init(0, 1)', 'timepicker.next.hour')}
    </div>
    ${cells('Hours', 'hours', 'h')}
    ${cells('Minutes', 'minutes', 'm')}
    ${cells('AM/PM', 'periods', 'p', 'dialog.picker.meridiem[cell.value]')}
  </div>`,
)
