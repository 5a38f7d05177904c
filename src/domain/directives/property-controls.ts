import type { HeldConstraint } from '~/domain/entities/fields/constraints'

const INPUT_TYPES = { string: 'text', email: 'email', number: 'number', Date: 'date' } as const

type InputType = keyof typeof INPUT_TYPES

// Names of fields come from the page's markup; texts stay in the controller, out of the markup.
const MODEL = `ng-model="propertyEditor.model[propertyEditor.property]"`
const HANDLERS = `ng-blur="propertyEditor.blur()" ng-change="propertyEditor.change()"`
const LABEL = `placeholder="{{ ::propertyEditor.label }}"`

const select = (options: string, { nullable }: HeldConstraint) => `
  <popover-select ${MODEL} ${HANDLERS} options="${options}"
    ${nullable ? 'nullable="propertyEditor.nullText"' : ''}></popover-select>`

/** The rules of the record judge the text, so the control hands over whatever is typed. */
const textRules = ({ nullable, minSize, maxSize }: HeldConstraint) =>
  [
    'ng-model-options="{ allowInvalid: true }"',
    nullable ? '' : 'required',
    minSize ? `minlength="${minSize}"` : '',
    maxSize ? `maxlength="${maxSize}"` : '',
  ].join(' ')

/** The markup that edits a field; empty for a type that has no control. */
export function editControl(constraint: HeldConstraint) {
  const { type, inList, widget } = constraint
  if (type === 'Domain')
    return select(
      'item.toString() for item in propertyEditor.domainList track by item.$id',
      constraint,
    )
  if (type === 'boolean')
    return `<input type="checkbox" ${MODEL} aria-label="{{ ::propertyEditor.property }}">`
  if (!(type in INPUT_TYPES)) return ''
  if (inList) return select('item for item in propertyEditor.inList', constraint)
  const attributes = `${MODEL} ${HANDLERS} ${LABEL} ${textRules(constraint)}`
  if (type === 'string' && widget === 'textarea')
    return `<textarea rows="4" ${attributes}></textarea>`
  const keyboard = widget ? `inputmode="${widget}" autocapitalize="none"` : ''
  return `<input type="${INPUT_TYPES[type as InputType]}" ${keyboard} ${attributes}>`
}
