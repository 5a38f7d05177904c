import { Dropdown } from '~/core-components/choosing/dropdowns'
import { I18nComponent } from '~/core-utilities/i18n'
import { sortByProperty } from '~/core-utilities/lists'
import type { ListItem } from '~/forms/fields/form-field'
import { asResult } from './answer-values'
import { asChosen } from './describe-answer'
import type { FieldEditProps, FieldViewProps } from './field-props'

/** No choice, as something that can be chosen. */
const NO_ITEM = {}

/** An item keeps its id under every name. */
const getItemKey = (item: unknown) => asResult<ListItem>(item).id ?? null
const checkIsItemSelected = (a: unknown, b: unknown) => getItemKey(a) === getItemKey(b)

const getItems = ({ field }: FieldViewProps) =>
  Array.isArray(field.options.items) ? field.options.items : []

const ItemDropdown = I18nComponent(
  ({ noneLabel, ...props }: FieldEditProps & { noneLabel: string }) => {
    const { field, value, labelId, isSaving, onChange } = props
    const held = asResult<ListItem>(value)
    const none = { value: NO_ITEM, label: noneLabel }
    return (
      <Dropdown<Partial<ListItem>>
        options={[none, ...getItems(props).map((item) => ({ value: item, label: item.label }))]}
        value={held.id === undefined ? none : { value: held, label: held.label }}
        getKey={(item) => getItemKey(item) ?? 'none'}
        checkIsSelected={checkIsItemSelected}
        disabled={isSaving}
        aria-labelledby={`${labelId}-label`}
        onChange={({ value: chosen }) =>
          onChange(field.id, getItemKey(chosen) === null ? null : { ...held, ...chosen })
        }
      />
    )
  },
  [{ prop: 'noneLabel', code: 'forms.response.default.placeholder' }],
)

const ItemChecks = (props: FieldEditProps) => {
  const { field, value, labelId, isSaving, onChange } = props
  const chosen = asChosen(value)
  const toggle = (item: ListItem) => {
    const others = chosen.filter(({ id }) => id !== item.id)
    const next = others.length === chosen.length ? [...others, item] : others
    onChange(field.id, [...next].sort(sortByProperty('id', true)))
  }
  return (
    <fieldset className="FormFieldResponse__checks" aria-labelledby={`${labelId}-label`}>
      {getItems(props).map((item) => (
        <label key={item.id} className="FormFieldResponse__check">
          <input
            type="checkbox"
            name={`listItems${field.id}`}
            checked={chosen.some(({ id }) => id === item.id)}
            disabled={isSaving}
            onChange={() => toggle(item)}
          />
          {item.label}
        </label>
      ))}
    </fieldset>
  )
}

export const ListFieldEdit = (props: FieldEditProps) =>
  props.field.options.selectMany ? <ItemChecks {...props} /> : <ItemDropdown {...props} />
