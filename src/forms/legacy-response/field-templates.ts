/*
 * Holds the AngularJS markup of a question as strings, one table for editing and one for viewing,
 * both with an entry for each field type. The helpers wrap a type's own part in its title and
 * layout. `${…}` is filled in once, when the module loads, while `{{ … }}` stays in the text for
 * AngularJS to evaluate against the controller of the question.
 */
import type { FieldType } from '~/forms/fields/field-type'

/**
 * The expressions below reach the controller by this name, so the scope they are compiled with
 * must offer it under the same one.
 */
const VM = 'formFieldResponse'

/**
 * The `::` ends the watch once there is a text, so fixed sentences cost nothing in later digests.
 * The key stands in single quotes and can't contain one.
 */
const text = (key: string) => `{{ ::'${key}' | translate }}`

const title = `
  <span class="FormField__title" ng-class="{ FormField__title_required: ${VM}.required }">{{ ${VM}.model.field.title }}</span>
  <span class="FieldAnswer__help" ng-if="${VM}.model.field.description">{{ ${VM}.model.field.description }}</span>`

/** Made of one input, which the title names. */
const field = (input: string) => `<label class="FormField">${title}${input}</label>`

/** Made of several parts. */
const group = (parts: string, className = '') => `
  <div class="FormField" role="group" aria-label="{{ ${VM}.model.field.title }}">
    ${title}<div class="${className}">${parts}</div>
  </div>`

const answer = (content: string) => `
  <div class="FieldAnswer">
    <h4 class="FieldAnswer__title">{{ ${VM}.model.field.title }}</h4>
    ${content}
  </div>`

/**
 * The two conditions exclude each other, and the controller decides between them by field type. A
 * numeric text answered with 0 is therefore shown as 0 and not as the placeholder.
 */
const value = (expression: string) =>
  answer(`
    <p class="FieldAnswer__value" ng-if="!${VM}.showPlaceholder()">{{ ${expression} }}</p>
    <p class="FieldAnswer__value FieldAnswer__value_none" ng-if="${VM}.showPlaceholder()">${text('forms.response.default.placeholder')}</p>`)

/** Older forms ask for places, files and links. They can't be answered here, and show what they are. */
const sample = (heading: string, content: string, help = '') => `
  <div class="FormField">
    <span class="FormField__title">${heading}</span>
    ${help && `<span class="FieldAnswer__help">${help}</span>`}
    ${content}
  </div>`

/**
 * Joined without a separator, as an array put into a template string would show commas between the
 * chips.
 */
const chips = (...names: string[]) =>
  `<div class="FieldAnswer__chips">${names.map((name) => `<span class="chip">${name}</span>`).join('')}</div>`

/**
 * Inputs that bind to this path write straight into the answer of the question. A date goes
 * through the controller's `date` instead, which converts it both ways.
 */
const RESULT = `${VM}.answer.result`
const INPUT = 'placeholder="Input here"'
const LINKS = 'Which other things are linked to this?'
const PLACE = text('forms.location.verify')

/**
 * The directive looks for the presence of `disabled`, not its value, so the bare word is enough
 * and an empty state leaves the attribute out.
 */
const slider = (state = '') => `
  <answer-slider result="${RESULT}" options="${VM}.options" label="${VM}.model.field.title" ${state}></answer-slider>`

/**
 * ng-if opens a child scope, but these models are paths through the controller, so they still
 * write to the shared answer. A list with one choice stores the item itself, and one with several
 * stores an array through toggleItem. Its checkboxes use ng-checked with ng-click because
 * listItems is made anew at each reading, so a value written to it by ng-model would be lost.
 */
export const EDIT_TEMPLATES: Record<FieldType, string> = {
  text_short: field(`
    <input type="text" ng-if="!${VM}.options.isNumber" ng-model="${RESULT}.value" ${INPUT}>
    <input decimal-number ng-if="${VM}.options.isNumber" ng-model="${RESULT}.value" ${INPUT}>`),
  text_long: field(`<textarea rows="4" ng-model="${RESULT}.value" ${INPUT}></textarea>`),
  date: group(
    `
    <date-picker ng-if="${VM}.options.includeDate" ng-model="${VM}.date"></date-picker>
    <time-picker ng-if="${VM}.options.includeTime" ng-model="${VM}.date"></time-picker>`,
    'FieldAnswer__parts',
  ),
  duration: group(
    `
    <input decimal-number ng-model="${RESULT}.value" aria-label="{{ ${VM}.model.field.title }}"
      placeholder="${text('forms.text_long.input.placeholder')}">
    <popover-select ng-model="${RESULT}.unit"
      options="it as (${VM}.unitLabel(it) | translate) for it in ${VM}.units"></popover-select>`,
    'FieldAnswer__parts',
  ),
  scale: group(slider()),
  list: group(`
    <popover-select ng-if="!${VM}.options.selectMany" ng-model="${RESULT}"
      options="it as it.label for it in ${VM}.items track by it.id"
      nullable="'forms.response.default.placeholder' | translate"></popover-select>
    <label class="form-tick" ng-if="${VM}.options.selectMany"
      ng-repeat="item in ${VM}.items track by item.id">
      <input type="checkbox" ng-checked="${VM}.listItems[item.id]" ng-click="${VM}.toggleItem(item)">
      {{ item.label }}
    </label>`),
  location: sample(
    PLACE,
    `<div class="FieldAnswer__place">
      <input type="text" placeholder="${text('forms.location.input.placeholder')}">
      <svg-icon p="NavigateTo" aria-hidden="true"></svg-icon>
    </div>`,
    text('forms.location.description'),
  ),
  file: sample(
    'Upload your file',
    `<button type="button" class="button">${text('forms.display.choose.file')}</button>`,
    'This is a file upload item',
  ),
  reference_link: sample(
    LINKS,
    `<input type="search" placeholder="Search..."> ${chips('Person', 'Team', 'Asset', 'Project')}`,
    'This is a reference item',
  ),
}

/**
 * A duration has its own condition, since the controller never reports one as empty: 0 is shown,
 * while a unit without a value shows nothing below the title.
 */
export const VIEW_TEMPLATES: Record<FieldType, string> = {
  text_short: value(`${RESULT}.value`),
  text_long: value(`${RESULT}.value`),
  date: value(`${VM}.date | date: ${VM}.dateFormat`),
  duration: answer(`
    <p class="FieldAnswer__value" ng-if="${RESULT}.value || ${RESULT}.value === 0">{{ ${RESULT}.value }} {{ ${RESULT}.unit }}</p>`),
  scale: answer(slider('disabled')),
  list: value(`${VM}.listDisplay`),
  location: sample(PLACE, '<div class="FieldAnswer__map"></div>'),
  file: sample(
    'Upload your whatever file',
    ['Page 1.pdf', 'Page 2.pdf', 'Page 3.pdf'].map((name) => `<span>${name}</span>`).join(''),
  ),
  reference_link: sample(LINKS, chips('Person', 'Team', 'Asset')),
}
