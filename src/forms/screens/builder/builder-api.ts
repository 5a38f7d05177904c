import type angular from 'angular'
import type { InstanceNamed } from '~/domain/entities'
import type { FormField } from '~/forms/fields/form-field'
import type { FormSaveResult } from './save-result'

export type Form = InstanceNamed<'FormDomain'>

/** By which a page drives the form builder inside it. */
export interface BuilderApi {
  createForm(): void
  getForm(): Form | null
  /** Edits another form, or none. */
  setForm(form: Form | null): void
  addField(): void
  removeField(field: FormField): void
  /** Asks the question no more, and keeps it for the answers that it has. */
  retireField(field: FormField): void
  /** Whether the field is part of the stored form. */
  isFieldPersisted(field: FormField): boolean
  isDirty(): boolean
  /** Whether nothing was entered into a new form yet. */
  isEmptyModel(): boolean
  validate(): boolean
  /** Rejects when the form can't be stored. */
  save(): angular.IPromise<FormSaveResult>
  /** Drops what was not saved. */
  cancel(): void
  /** The same for whoever leaves the form: other pages may show it. */
  release(): void
}

export const CARD_MODES = ['builder-edit', 'builder-view'] as const
export type CardMode = (typeof CARD_MODES)[number]

/** By which the builder opens and closes a field's card. */
export interface CardApi {
  getMode(): CardMode | undefined
  setMode(mode: CardMode): void
}

/** A card tells the builder that its user has opened or closed it. */
export const CHANGE_MODE = 'form-fields:change-mode'

export interface ModeChange {
  field: FormField
  mode: CardMode
}
