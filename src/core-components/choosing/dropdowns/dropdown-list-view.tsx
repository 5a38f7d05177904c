/*
 * Turns options and the state of a dropdown into what `DropdownFrame` needs: rows, a height, a
 * head and the content of the closed control. Rows and control are drawn by the same face when the
 * owner gives one, otherwise by `DropdownOption` and plain text. A press on a face hands its
 * choice to `choose` of the shared state. The load mode decides the height, where the null row
 * stands and whether an empty list is announced.
 */
import { clsx } from 'clsx'
import type { ComponentType, MouseEvent, TouchEvent } from 'react'
import { ViewMode } from '~/core-components/enums'
import { FilterInput } from '~/core-components/searching/search-box'
import { DropdownFrame, type DropdownLook, DropdownRow, isLoaded } from './dropdown-frame'
import { DropdownOption } from './dropdown-option'
import { getDisplayValue, type Option } from './option'
import type { DropdownState } from './use-dropdown'

/** What any face of a row is given. */
export interface RowFaceProps<Value> {
  className?: string
  model: Option<Value>
  /** Only of the face that shows the selection in the control, where it is false. */
  isSelected?: boolean
  /**
   * A face that calls this without a choice, or with null, chooses nothing. The null row must
   * therefore pass an option whose value is null, not null itself.
   */
  onClick?(event: MouseEvent | TouchEvent, choice?: Option<Value> | null): void
}

export interface OptionConfig<Value = unknown, Extra extends object = object> {
  /**
   * Drawn in the rows and in the closed control. In the control it gets no `onClick`, so it must
   * manage without one.
   */
  component: ComponentType<RowFaceProps<Value> & Extra>
  className?: string
  placeholderClassName?: string
  props?: Extra
}

export interface DropdownListLook<Value> extends DropdownLook {
  options: readonly Option<Value>[]
  /** A first row that chooses nothing. */
  selectNull?: boolean
  placeholder?: string | null
  /** In px. */
  itemHeight?: number
  /** In px. */
  maxHeight?: number
  mode: ViewMode
  getKey?(value: unknown): string | number | null | undefined
  optionConfig?: OptionConfig<Value>
  onFilterChange?(filter: string): void
  onLoadMore?(): void
  onRetryLoad?(): void
}

interface DropdownListFace<Value> extends DropdownListLook<Value> {
  hasFilter: boolean
  dropdown: DropdownState<Value>
  placeholderOption: Option<Value>
}

type Measured = Pick<
  DropdownListFace<unknown>,
  'options' | 'selectNull' | 'itemHeight' | 'maxHeight' | 'mode' | 'hasFilter'
>

const FILTER_HEIGHT = 32
const LEAST_HEIGHT = 50
/** Room for the status of a list that is not there yet. */
const STATUS_HEIGHT = 150
/**
 * Handed to the filter box as its debounce: "a" and then "ab" typed within the pause are reported
 * once, as "ab".
 */
const FILTER_PAUSE = 450

/**
 * Five options and a null row give 6 * 44 = 264. Seven and a null row give 352, cut to 300. One
 * option under a filter box gives 32 + 44 = 76, and no row at all is raised to 50.
 */
export function getHeight({
  options,
  selectNull,
  itemHeight = 44,
  maxHeight = 300,
  mode,
  hasFilter,
}: Measured) {
  // Also the answer while a further page loads, however many rows there are. The menu itself then
  // keeps its greater height.
  if (!isLoaded(mode)) return STATUS_HEIGHT
  const rowCount = options.length + (selectNull ? 1 : 0)
  const height = (hasFilter ? FILTER_HEIGHT : 0) + rowCount * itemHeight
  return Math.max(Math.min(height, maxHeight), LEAST_HEIGHT)
}

export function DropdownListView<Value>({
  options,
  selectNull,
  placeholder,
  itemHeight,
  maxHeight,
  mode,
  hasFilter,
  getKey,
  optionConfig,
  onFilterChange,
  dropdown,
  placeholderOption,
  ...look
}: DropdownListFace<Value>) {
  const { selected, isSelected, choose } = dropdown
  const { baseClassName } = look
  const RowFace = (optionConfig?.component ?? DropdownOption) as ComponentType<RowFaceProps<Value>>
  const rowClass = optionConfig?.className ?? `${baseClassName}__option`

  // The placeholder is recognised by identity, so it must be the very object that is passed in for
  // this render. It stands alone among its siblings and needs no key, while the mapped options do.
  const renderRow = (model: Option<Value>) => {
    const isChosen = isSelected(model.value)
    return (
      <DropdownRow
        key={model === placeholderOption ? undefined : getKey?.(model.value)}
        isSelected={isChosen}
      >
        <RowFace
          {...optionConfig?.props}
          className={clsx(rowClass, isChosen && 'DropdownList__option_isSelected')}
          model={model}
          onClick={(_event, choice) => choice && choose(choice)}
        />
      </DropdownRow>
    )
  }

  // Built once and placed by mode: during the first load it shows in the head, in a listbox of its
  // own because it is then outside the list's.
  const nullRow = selectNull && renderRow(placeholderOption)
  // The list draws no rows yet, but nothing can be chosen already.
  const isLoading = mode === ViewMode.LOADING
  // Of a list that failed nobody knows what it holds.
  const isEmpty = isLoaded(mode) && !selectNull && !options.length

  return (
    <DropdownFrame
      {...look}
      dropdown={dropdown}
      mode={mode}
      menuHeight={getHeight({ options, selectNull, itemHeight, maxHeight, mode, hasFilter })}
      shown={
        optionConfig ? (
          <RowFace
            {...optionConfig.props}
            className={optionConfig.placeholderClassName}
            isSelected={false}
            model={selected.value ? selected : placeholderOption}
          />
        ) : selected.value ? (
          String(getDisplayValue(selected.label))
        ) : (
          placeholder
        )
      }
      head={
        <>
          {hasFilter && (
            <FilterInput
              searchOnly
              onChangeDebounce={FILTER_PAUSE}
              onFilterChange={onFilterChange}
            />
          )}
          {isLoading && nullRow && <div role="listbox">{nullRow}</div>}
        </>
      }
    >
      {nullRow}
      {options.map(renderRow)}
      {isEmpty && <div className={`${baseClassName}__noresults`}>No options found</div>}
    </DropdownFrame>
  )
}
