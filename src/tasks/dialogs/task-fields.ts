import type angular from 'angular'
import './task-fields.css'

/** `<due-date model="vm.task">` edits the day on which something is due and, where it counts, the time. */
export const dueDate = (): angular.IDirective => ({
  restrict: 'E',
  scope: { model: '<' },
  template: `
    <span class="field-parts">
      <date-picker ng-model="model.scheduled" ng-class="{ 'no-date': !model.scheduled }"></date-picker>
      <label class="form-tick"><input type="checkbox" ng-model="model.useTime"> Time?</label>
      <time-picker ng-if="model.useTime" ng-model="model.scheduled"></time-picker>
    </span>`,
})

/** `<assignee-field person="vm.assignee" on-choose="vm.selectPersonnel()">` shows who does a task. */
export const assigneeField = (): angular.IDirective => ({
  restrict: 'E',
  scope: { person: '<', onChoose: '&' },
  template: `
    <button type="button" class="AssigneeField" ng-click="onChoose()">
      <person-item model="person" ng-if="person"></person-item>
      <span class="item-text" ng-if="!person">
        {{ ::'tasks.properties.assignedTo.null.message' | translate }}
      </span>
      <svg-icon p="Next"></svg-icon>
    </button>`,
})
