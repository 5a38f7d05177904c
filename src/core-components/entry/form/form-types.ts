import type { SyntheticEvent } from 'react'
import type { Observable } from 'rxjs'
import type { ChangeEvent, Constraints, InputType } from '~/core-components/entry/fields'

/** One field of a form. `Values` names the fields and says what each of them holds. */
export interface FormHOCField<Values, Model> {
  /** The member of the model that the field edits, and its name in the form. */
  property: keyof Values & string
  type?: InputType
  constraints?: Constraints
  canEdit?: boolean | ((model: Model | null | undefined, props: object) => boolean)
  /** Keeps in `hasError` what the field says about its value. */
  useError?: boolean
  getValue?(model: Model | null | undefined, property: string): unknown
  /** Writes the changed value into what is saved. */
  setValue?(
    changes: Partial<Values>,
    property: string,
    value: unknown,
    model: Model | null | undefined,
  ): void
}

export interface FormHOCOptions<Values, Model, Saved = Partial<Values>> {
  fields: readonly FormHOCField<Values, Model>[]
  /** Makes what is sent from the changed values. */
  serializeModel?(changes: Partial<Values>, model: Model | null | undefined): Saved
}

/** What the owner of a form gives it, beside properties of the view. */
export interface FormProps<Saved, Model> {
  model?: Model | null
  /** Changed fields to start with, as `onDraft` told them. */
  draft?: object
  isEditing?: boolean
  onSave?(changes: Saved): void
  /** Comes before `onSave`, with the changed fields as they were typed. */
  onDraft?(draft: object): void
  /** Called in place of `onSave` when nothing has changed. */
  onCancel?(): void
  /** Each signal asks for a save. Only the first stream is heard. */
  triggerSave$?: Observable<unknown>
  onChangeIsDirty?(isDirty: boolean): void
  onEnterEdit?(): void
  onExitEdit?(): void
}

export interface FormState<Values> {
  internalModel: { [Name in keyof Values]: Values[Name] | null }
  isChanging: Record<keyof Values, boolean>
  hasError: Record<keyof Values, boolean>
  isDirty: boolean
}

/** What a form's view is given, beside the properties that its owner passes through. */
export interface FormViewProps<Values> extends FormState<Values> {
  constraints: Record<keyof Values, Constraints | undefined>
  canEdit: Record<keyof Values, boolean>
  onChange: { [Name in keyof Values]: (event: ChangeEvent<Values[Name] | null>) => void }
  onSave(event?: SyntheticEvent): void
}
