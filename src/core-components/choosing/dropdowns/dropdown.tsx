/*
 * Offers a choice among options that are all at hand, alone or in named groups, with no loading
 * and no filter. `Dropdown` fills in the defaults and gets its state from `useDropdown`;
 * `DropdownView` draws that state through the shared frame. A press on a row goes to `choose`, and
 * `onChoose` passes the whole option on to the owner.
 */
import { clsx } from 'clsx'
import { ViewMode } from '~/core-components/enums'
import { DropdownFrame, type DropdownLook, DropdownRow } from './dropdown-frame'
import { DropdownOption } from './dropdown-option'
import { getDisplayValue, type Option } from './option'
import { type DropdownOwnerProps, type DropdownState, useDropdown } from './use-dropdown'

interface OptionGroup<Value = unknown> {
  type: 'group'
  name: string
  items: readonly Option<Value>[]
}

type Entry<Value> = Option<Value> | OptionGroup<Value>

interface DropdownEntries<Value> extends DropdownLook {
  options: readonly Entry<Value>[]
  getKey?(value: unknown): unknown
}

interface DropdownProps<Value = unknown> extends DropdownEntries<Value>, DropdownOwnerProps<Value> {
  /**
   * Only a missing placeholder is replaced by the default; null stays null and leaves the control
   * blank.
   */
  placeholder?: string | null
  checkIsSelected?(a: unknown, b: unknown): boolean
  /** Is given the whole option. */
  onChange?(option: Option<Value>): void
}

const DEFAULT_PLACEHOLDER_STRING = 'Select...'

/**
 * Both checks are needed: plain options may lack `type`, and one that has it is a group only if it
 * says so.
 */
const isGroup = <Value,>(entry: Entry<Value>): entry is OptionGroup<Value> =>
  'type' in entry && entry.type === 'group'

/**
 * The default for `getKey`: a value that is a word or number is its own key. Records fall through
 * to their place in the list, such as `#1`.
 */
const itself = (value: unknown) => value

/** Only words and numbers are keys; any other value is known by its place. */
const toKey = (key: unknown, index: number) =>
  typeof key === 'string' || typeof key === 'number' ? key : `#${index}`

/** A group counts as one entry. */
const getHeight = (count: number) => Math.max(Math.min(count * 44, 300), 50)

export function DropdownView<Value>({
  options,
  getKey = itself,
  dropdown,
  ...look
}: DropdownEntries<Value> & { dropdown: DropdownState<Value> }) {
  const { baseClassName } = look
  // In a group `index` starts again at 0. That is enough, as keys need to differ only among
  // siblings and each group holds its rows in its own element.
  const renderRow = (model: Option<Value>, index: number, className: string) => {
    const isSelected = dropdown.isSelected(model.value)
    return (
      <DropdownRow key={toKey(getKey(model.value), index)} isSelected={isSelected}>
        <DropdownOption
          className={clsx(className, isSelected && 'DropdownList__option_isSelected')}
          model={model}
          onClick={(_event, choice) => dropdown.choose(choice)}
        />
      </DropdownRow>
    )
  }

  return (
    <DropdownFrame
      {...look}
      dropdown={dropdown}
      mode={ViewMode.SUCCESS}
      menuHeight={getHeight(options.length)}
      shown={String(getDisplayValue(dropdown.selected.label))}
    >
      {options.length ? (
        options.map((entry, index) =>
          isGroup(entry) ? (
            // biome-ignore lint/a11y/useSemanticElements: no form field, but rows of a menu
            <div
              key={entry.name}
              className={`${baseClassName}-group`}
              role="group"
              aria-label={entry.name}
            >
              <div className={`${baseClassName}-title`}>{entry.name}</div>
              {entry.items.map((item, index) => renderRow(item, index, `${baseClassName}-option`))}
            </div>
          ) : (
            renderRow(entry, index, `${baseClassName}__option`)
          ),
        )
      ) : (
        <div className={`${baseClassName}__noresults`}>No options found</div>
      )}
    </DropdownFrame>
  )
}

/** A choice among the options that its owner gives. */
export function Dropdown<Value>(props: DropdownProps<Value>) {
  // `value` and `onFocus` are taken out only to keep them from the view; `useDropdown` reads them
  // from the whole `props`.
  const {
    value,
    onFocus,
    onChange,
    placeholder = DEFAULT_PLACEHOLDER_STRING,
    checkIsSelected = Object.is,
    baseClassName = 'DropdownList',
    ...look
  } = props
  // Both fallbacks show the placeholder but carry different values, which `Object.is` tells apart.
  // Which of them stands therefore decides which option counts as already selected.
  const dropdown = useDropdown(props, {
    nothing: { label: placeholder, value: null },
    nothingYet: { label: placeholder, value: '' as Value },
    checkIsSelected,
    // The option itself is passed on, where `DropdownList` passes only its value.
    onChoose: (choice) => onChange?.(choice),
  })
  return <DropdownView {...look} baseClassName={baseClassName} dropdown={dropdown} />
}
