/*
 * Holds the state behind one field's editor: the constraint, the choices and the translated texts
 * that the view and edit markup read. AngularJS supplies the model, the editor group and the two
 * callbacks as bindings. setUp has to run before displayValue is read with a model, since that
 * getter needs the constraint.
 */
import type { DomainClass, DomainInstance } from '~/domain/entities'
import type { HeldConstraint } from '~/domain/entities/fields/constraints'
import type { TranslateService } from '~/platform/translation'

/** What the editor group of a screen does with each of its fields. */
export interface EditorHandle {
  view(): void
  edit(): void
  isEditMode(): boolean
  /** Undoes the pending edit of the field. */
  revert(): void
  /** Gives the choices for a field that links to a record. */
  setDomainList(list: object): void
}

interface EditorGroup {
  addEditor(handle: EditorHandle, property: string): void
  removeEditor?(handle: EditorHandle, property: string): void
}

/** What the templates of one field's editor read. */
export class PropertyEditor {
  declare readonly model?: DomainInstance | null
  declare readonly editor?: EditorGroup
  declare readonly onBlur: (locals: object) => unknown
  declare readonly onChange: (locals: object) => unknown
  editMode = false
  property = ''
  label = ''
  /** Stands for a missing value. */
  nullText: string | null = null
  inList: readonly unknown[] = []
  domainList: object = {}
  constraint!: HeldConstraint
  /**
   * Index 0 is the text for false and index 1 the text for true.
   */
  private truthTexts = ['', '']

  setUp(Class: DomainClass, property: string, $translate: TranslateService) {
    const constraint = Class.$constraints.$of(property)
    if (!constraint) throw new Error(`${Class.$name} has no property ${property} to edit`)
    // Takes the first key that has a text; a result equal to its key counts as missing. When no
    // key has one, it warns with the first key and gives null.
    const find = (kind: string, ...keys: string[]) => {
      const found = keys.find((key) => $translate.text(key) !== key)
      if (!found) console.warn(`Missing ${kind} message for ${keys[0]}`)
      return found ? $translate.text(found) : null
    }
    const [byClass, byCollection] = [Class.$name, Class.COLLECTION].map(
      (owner) => `${owner}.properties.${property}`,
    )
    this.property = property
    this.constraint = constraint
    this.inList = [...(constraint.inList ?? [])]
    this.label = find('label', `${byCollection}.label`) ?? property
    this.nullText = find('null value', `${byClass}.null.message`, `${byCollection}.null.message`)
    this.truthTexts = ['false', 'true'].map((value) =>
      $translate.text(`boolean.display.value.${value}`),
    )
  }

  get displayValue() {
    const value = this.model && (this.model as unknown as Record<string, unknown>)[this.property]
    // An unset boolean reads as false and does not show the null text.
    if (this.model && this.constraint.type === 'boolean') return this.truthTexts[value ? 1 : 0]
    // Only null and undefined give way to the null text, so 0 and an empty string are shown as
    // they are.
    return value ?? this.nullText
  }

  blur() {
    // The key is the name under which an on-blur expression can reach this editor.
    this.onBlur({ propertyEditor: this })
  }

  change() {
    this.onChange({ propertyEditor: this })
  }

  revert() {
    this.model?.$revert(this.property)
  }
}
