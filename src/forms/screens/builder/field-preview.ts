/*
 * Draws a disabled imitation of the answer's input for each field type, from HTML strings that are
 * put together as the module loads. `SAMPLES` needs an entry for every type, and each entry
 * becomes a mode of the directive. There is no controller, since nothing is entered or read here.
 */
import { ANSWER_UNITS, unitLabel } from '~/forms/fields/duration-units'
import { FieldType } from '~/forms/fields/field-type'
import { injectable } from '~/platform/services'

/**
 * The key goes into the markup as an expression, so it is translated in the page and not here;
 * `::` ends the watch once there is a value.
 */
const text = (key: string) => `{{ ::'${key}' | translate }}`

/**
 * It stands inside attributes in double quotes, which works because `text` writes single ones.
 */
const INPUT = text('forms.text_long.input.placeholder')

const choice = (label: string, icon: string) =>
  `<span class="FieldSample">${label}<svg-icon aria-hidden="true" p="${icon}"></svg-icon></span>`

/**
 * Here `icon` is finished markup, put before the label as it is, whereas `choice` takes the name
 * of an icon.
 */
const button = (label: string, icon = '') =>
  `<button type="button" class="button" disabled>${icon}${label}</button>`

const radio = (label: string, isChosen = false) =>
  `<label><input type="radio" disabled ${isChosen ? 'checked' : ''}> ${label}</label>`

const link = (name: string) =>
  `<span class="chip">${name}<svg-icon aria-hidden="true" p="Close"></svg-icon></span>`

/** What an answer to a question of each type will look like. */
const SAMPLES: Record<FieldType, string> = {
  text_short: '<input type="text" placeholder="Input here" disabled>',
  text_long: `<textarea rows="2" placeholder="${INPUT}" disabled></textarea>`,
  date: choice('--/--/--', 'Calendar') + choice('--:--', 'Clock'),
  duration: `
    <input type="text" placeholder="${INPUT}" disabled>
    <select disabled>
      ${ANSWER_UNITS.map((unit) => `<option>${text(unitLabel(unit))}</option>`).join('')}
    </select>`,
  scale: '0%<input type="range" min="0" max="100" value="50" disabled>100%',
  list: radio('Item 1', true) + radio('Item 2'),
  location: button(
    text('forms.location.locate.me'),
    '<svg-icon aria-hidden="true" p="NavigateTo"></svg-icon>',
  ),
  file: button(text('forms.display.choose.file')),
  reference_link: `
    <span class="FieldSample"><svg-icon aria-hidden="true" p="Search"></svg-icon></span>
    ${link('Robin Ellery')}${link('Main Team')}`,
}

/** `<form-field-preview current-mode="field.type">` draws what takes no input. */
export const formFieldPreview = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { currentMode: '<' },
    compile: TransformerDirectiveFactory({
      modes: Object.entries(SAMPLES).map(([name, template]) => ({
        name,
        template,
        defaultMode: name === FieldType.text_short,
      })),
    }),
  }),
)
