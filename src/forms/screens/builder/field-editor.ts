/*
 * Puts together the inputs with which one question is edited: a template for each field type, made
 * once as the module loads. All types share one controller, which writes straight into the bound
 * question, so no event has to carry a change outward.
 */
import { FIELD_TYPES, FieldType } from '~/forms/fields/field-type'
import { injectable } from '~/platform/services'
import { FormFieldBuilderInternalController } from './field-editor-controller'
import items from './list-items.html?raw'

const TITLE = `{{ ::'forms.display.title' | translate }}`
const DESCRIPTION = `{{ ::'forms.display.description' | translate }}`

/**
 * For the title of a question with the id `a`, `field` becomes `a.title`, which tells the inputs
 * of several cards apart.
 */
const input = (member: string, label: string, placeholder = label) => `
  <label class="FormField" field="{{ ::fieldEditor.model.id }}.${member}">
    <span class="FormField__title">${label}</span>
    <input type="text" ng-model="fieldEditor.model.${member}" placeholder="${placeholder}">
  </label>`

/**
 * A tick changes only `references`; `onTick` then writes the ticked collections into the options.
 */
const targets = `
  <fieldset class="FieldCard__targets">
    <label ng-repeat="target in fieldEditor.references track by target.collection">
      <input type="checkbox" ng-model="target.isTicked" ng-change="fieldEditor.onTick()">
      {{ ::target.label }}
    </label>
  </fieldset>`

/** What stands below the title and the description. */
const MORE: { [Type in FieldType]?: string } = { list: items, reference_link: targets }

const templateOf = (type: FieldType) => {
  const isShort = type === FieldType.text_short
  // For other types `undefined` lets the default of `input` take effect, so the placeholder
  // repeats the label.
  return `
    <div class="field-pair">
      ${input('title', TITLE, isShort ? 'Title' : undefined)}
      ${input('description', DESCRIPTION, isShort ? 'Description' : undefined)}
    </div>
    ${MORE[type] ?? ''}`
}

const BINDING = { controllerAs: 'fieldEditor', bindToController: true }

/** `<form-field-builder-edit-internal model="field" current-mode="field.type" builder-editor-api="…">` */
export const formFieldBuilderEditInternal = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { model: '<', currentMode: '<', builderEditorApi: '<' },
    ...BINDING,
    controller: FormFieldBuilderInternalController,
    compile: TransformerDirectiveFactory({
      ...BINDING,
      modes: FIELD_TYPES.map((type) => ({
        name: type,
        template: templateOf(type),
        defaultMode: type === FieldType.text_short,
      })),
    }),
  }),
)
