/*
 * Edits a list answer, with a dropdown for one item or with checkboxes where selectMany is set.
 * Items are matched by id, so a choice is still found after its item was renamed. Both ways report
 * the whole new value: the dropdown an item or null, the checkboxes an array sorted by id.
 */
import { useState } from 'react'
import { DropdownList } from '~/core-components/choosing/dropdowns'
import { ViewMode } from '~/core-components/enums'
import { I18nComponent } from '~/core-utilities/i18n'
import { sortByProperty } from '~/core-utilities/lists'
import type { ListItem } from '~/forms/fields/form-field'
import { getOfferedItems } from '~/forms/fields/offered-items'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { asResult } from './answer-values'
import { asChosen } from './describe-answer'
import type { FieldEditProps } from './field-props'

/** An item keeps its id under every name. */
const getItemKey = (item: unknown) => asResult<ListItem>(item).id ?? null
/**
 * Two values without an id both give null and count as the same.
 */
const checkIsItemSelected = (a: unknown, b: unknown) => getItemKey(a) === getItemKey(b)

/** Every word must occur. */
const matchesLabel = applyAutoFilter(['label'], 1)

/** A long list can be searched. */
const ItemDropdown = I18nComponent(
  ({ noneLabel, ...props }: FieldEditProps & { noneLabel: string }) => {
    const { field, value, labelId, isSaving, onChange } = props
    // Emptied on each focus, so an earlier search doesn't hide items when the list is opened
    // again.
    const [filter, setFilter] = useState('')
    // Shown as it is stored, not looked up among the items, so it keeps its old name and may be an
    // item that is no longer offered. A new choice is spread over it and replaces its id and
    // label.
    const held = asResult<ListItem>(value)
    const items = getOfferedItems(field.options)
    const found = filter ? items.filter((item) => matchesLabel(item, filter)) : items
    return (
      <DropdownList<Partial<ListItem>>
        mode={ViewMode.SUCCESS}
        options={found.map((item) => ({ value: item, label: item.label }))}
        value={held.id === undefined ? null : { value: held, label: held.label }}
        selectNull
        placeholder={noneLabel}
        getKey={getItemKey}
        checkIsSelected={checkIsItemSelected}
        disabled={isSaving}
        aria-labelledby={`${labelId}-label`}
        onFocus={() => setFilter('')}
        onFilterChange={setFilter}
        onChange={(chosen) => onChange(field.id, chosen ? { ...held, ...chosen } : null)}
      />
    )
  },
  [{ prop: 'noneLabel', code: 'forms.response.default.placeholder' }],
)

const ItemChecks = (props: FieldEditProps) => {
  const { field, value, labelId, isSaving, onChange } = props
  const chosen = asChosen(value)
  const toggle = (item: ListItem) => {
    // The lengths tell whether the item was chosen. With 1 and 3 chosen, toggling 3 leaves one
    // other, so 3 is removed; toggling 2 leaves both, so 2 is added.
    const others = chosen.filter(({ id }) => id !== item.id)
    const next = others.length === chosen.length ? [...others, item] : others
    // Lists are compared place by place, so without a fixed order choosing 3 and then 1 would
    // differ from a stored 1 and 3. The copy is there because sort changes its array.
    onChange(field.id, [...next].sort(sortByProperty('id', true)))
  }
  return (
    <fieldset className="FormFieldResponse__checks" aria-labelledby={`${labelId}-label`}>
      {getOfferedItems(field.options).map((item) => (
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
