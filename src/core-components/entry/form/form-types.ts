import type { SyntheticEvent } from 'react'
import type { Observable } from 'rxjs'
import type { ChangeEvent, Constraints, InputType } from '~/core-components/entry/fields'
import type { SettleConflicts } from '~/domain/merge-edit'
import type { MessageKey } from '~/i18n/en'

/** One field of a form. `Values` names the fields and says what each of them holds. */
export interface FormHOCField<Values, Model> {
  /** The member of the model that the field edits, and its name in the form. */
  property: keyof Values & string
  /** Its name on the screen. */
  label?: MessageKey
  /** The name of the value that it makes up with other fields, such as a position. */
  partOf?: MessageKey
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
  /** Called first: a field may hold more than it has told. */
  beforeSave?(): void
  /** Makes what is sent from the changed values. */
  serializeModel?(changes: Partial<Values>, model: Model | null | undefined): Saved
}

/** How a form keeps from undoing what others have saved since it opened. */
export interface LiveModel {
  /** Brings the model as it is now, before its changes are saved. */
  refresh(): PromiseLike<unknown>
  settleConflicts: SettleConflicts
  /** Called in place of `onSave` when the user has let go of all that was changed. */
  onGiveWay(): void
}

/** What the owner of a form gives it, beside properties of the view. */
export interface FormProps<Saved, Model> {
  model?: Model | null
  live?: LiveModel
  /** Changed fields to start with, as `onDraft` told them. */
  draft?: object
  isEditing?: boolean
  onSave?(changes: Saved): void
  /** Comes with each press on Save, and again before `onSave`, with the changed fields as they were typed. */
  onDraft?(draft: object): void
  /** Called in place of `onSave` when nothing has changed. */
  onCancel?(): void
  /** Each signal asks for a save. Only the first stream is heard. */
  triggerSave$?: Observable<unknown>
  /** Why the last save has failed. */
  failure?: unknown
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
