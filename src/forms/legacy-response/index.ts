/*
 * Registers the AngularJS directives that show a form and its answers. `formResponse` draws the
 * title, the notices about unsaved answers and one `form-field-response` for each field, handing
 * down its mode as `kind`. That directive chooses its template from a table of modes, whose names
 * join a `ResponseMode` to a field type. `UnsavedAnswers` is registered as a value under the name
 * by which the template asks `react-component` for it.
 */
import angular from 'angular'
import { FIELD_TYPES, FieldType } from '~/forms/fields/field-type'
import { UnsavedAnswers } from '~/forms/response/unsaved-answers'
import { injectable } from '~/platform/services'
import { answerSlider } from './answer-slider'
import { FormFieldResponseController } from './field-response-controller'
import { EDIT_TEMPLATES, VIEW_TEMPLATES } from './field-templates'
import { FormResponseController } from './form-response-controller'
import type { Form } from './response-api'
import './legacy-response.css'

/**
 * `<form-response response="response" response-api="api">` shows and edits the answers to a form, and
 * `<form-response form="form" create-form-response="true">` answers it anew.
 */
const formResponse = (): angular.IDirective => ({
  restrict: 'E',
  scope: { response: '=?', form: '=?', responseApi: '=?', createFormResponse: '@' },
  controller: FormResponseController,
  controllerAs: 'formResponse',
  bindToController: true,
  template: `
    <h3 ng-if="formResponse.form.title">{{ formResponse.form.title }}</h3>
    <p ng-if="formResponse.response === null || formResponse.lacksFields">
      {{ ::'forms.response.failed.message' | translate }}
    </p>
    <react-component ng-if="formResponse.draft && !formResponse.isEditing()" name="UnsavedAnswers"
      props="{ draft: formResponse.draft, onSend: formResponse.onSend, onDelete: formResponse.onDelete }">
    </react-component>
    <p class="FormWarning"
      ng-if="formResponse.draft && !formResponse.draft.isSending && formResponse.isEditing()">
      <svg-icon p="Warning" aria-hidden="true"></svg-icon>
      {{ formResponse.getWaitingText('answers') | translate }}
    </p>
    <form-field-response ng-repeat="field in formResponse.fields track by field.id"
      field="{{ ::field.id }}" model="field" kind="formResponse.mode"></form-field-response>`,
})

/**
 * Angular assigns `model` from the directive's scope. While it is null the row is drawn without
 * text, since template expressions pass over missing members.
 */
export class FormItemController {
  // Bound
  model?: Form | null
}

/** `<form-item model="form">` is the row of a form in a list. */
const formItem = (): angular.IDirective => ({
  restrict: 'E',
  scope: { model: '=' },
  controller: FormItemController,
  controllerAs: 'formItem',
  bindToController: true,
  template: `
    <div class="item" ng-class="{ 'double-line': formItem.model.description }">
      <span class="item-lead"><svg-icon p="Document" aria-hidden="true"></svg-icon></span>
      <span class="item-text">
        <b class="item-name">{{ formItem.model.title }}</b>
        <span class="item-line" ng-if="formItem.model.description">{{ formItem.model.description }}</span>
      </span>
    </div>`,
})

/**
 * Shared by the directive and its transformer, so that the controller has the same name in both.
 */
const FIELD_BINDING = { controllerAs: 'formFieldResponse', bindToController: true }

/**
 * Each field type adds two modes: `date` gives `response-edit-date` and `response-view-date`. The
 * prefixes are the values of `ResponseMode` and must change with them. Just one mode,
 * `response-view-text_short`, is the default. `model` and `kind` are bound one way, so assigning
 * them here does not reach the parent.
 */
const formFieldResponse = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { model: '<', fieldApi: '=?', currentMode: '=?', kind: '<' },
    ...FIELD_BINDING,
    controller: FormFieldResponseController,
    compile: TransformerDirectiveFactory({
      ...FIELD_BINDING,
      modes: FIELD_TYPES.flatMap((type) => [
        { name: `response-edit-${type}`, template: EDIT_TEMPLATES[type] },
        {
          name: `response-view-${type}`,
          template: VIEW_TEMPLATES[type],
          defaultMode: type === FieldType.text_short,
        },
      ]),
    }),
  }),
)

/**
 * `.name` makes this a string, which is what the dependency list of another module takes. The
 * directive names must keep matching the tags in the templates: `formFieldResponse` is
 * `<form-field-response>`.
 */
export const formResponseModule = angular
  .module('app.forms.response', [])
  .value('UnsavedAnswers', UnsavedAnswers)
  .directive('answerSlider', answerSlider)
  .directive('formResponse', formResponse)
  .directive('formItem', formItem)
  .directive('formFieldResponse', formFieldResponse).name
