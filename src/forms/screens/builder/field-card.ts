/*
 * Makes a question's card an element. One controller, `fieldCard`, serves the open and the closed
 * template. The bindings only lead inward: an edit reaches the form because it changes the bound
 * question itself.
 */
import { injectable } from '~/platform/services'
import { FormFieldBuilderController } from './field-card-controller'
import edit from './field-card-edit.html?raw'
import view from './field-card-view.html?raw'

/**
 * Shared by the directive and the factory, so both use the same controller name.
 */
const BINDING = { controllerAs: 'fieldCard', bindToController: true }

/** `<form-field-builder model="field" field-api="…" builder-api="…" current-mode="'builder-view'">` */
export const formFieldBuilder = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { model: '<', fieldApi: '<', builderApi: '<', currentMode: '<' },
    ...BINDING,
    controller: FormFieldBuilderController,
    template: '',
    compile: TransformerDirectiveFactory({
      ...BINDING,
      modes: [
        { name: 'builder-edit', template: edit, defaultMode: true },
        { name: 'builder-view', template: view },
      ],
    }),
  }),
)
