import { useLayoutEffect, useRef, useState } from 'react'
import { useLatest, useWhenHidden } from '~/core-components/helpers'
import type { Services } from '~/platform/services'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import { beginAtTop } from './begin-at-top'
import type { FilterDialogOptions } from './default-options'
import { FilterInputView } from './filter-input-view'
import { useSearchText } from './search-text'
import { useMarker } from './use-marker'
import { useReport } from './use-report'

/** A text from outside does not replace what was typed less than this ago, in ms. */
const MAX_DELAY = 300

export interface FilterInputProps<FilterOptions = object> {
  /** Whose list is searched: where another's takes its place, the box is empty again. */
  parentId?: string | null
  initialFilter?: string
  /** Replaces the text whenever it changes, unless the user is typing. */
  autoFilter?: string | null
  filterModalOptions?: FilterDialogOptions<FilterOptions> | null
  onFilterChange?(filter: string): void
  /** In ms; read once. */
  onChangeDebounce?: number
  onFilterOptionsUpdate?(filterOptions: FilterOptions): void
  onSortOptionsUpdate?(sortOptions?: ReduxListSortOptions): void
  searchOnly?: boolean
  /** False hides the button of the filter dialog. */
  showFilterOptions?: boolean
}

/** The search box of a list, with the way to its filter dialog. */
export function FilterInput<FilterOptions>({
  parentId,
  initialFilter = '',
  autoFilter,
  filterModalOptions,
  onFilterChange,
  onChangeDebounce,
  onFilterOptionsUpdate,
  onSortOptionsUpdate,
  searchOnly,
  showFilterOptions,
}: FilterInputProps<FilterOptions>) {
  const [model, held] = useSearchText(initialFilter)
  const [isFocused, setIsFocused] = useState(false)
  const root = useRef<HTMLElement>(null)
  const { report, drop } = useReport(onChangeDebounce, (text) => {
    beginAtTop(root.current)
    onFilterChange?.(text)
  })
  const marker = useMarker(searchOnly, filterModalOptions as FilterDialogOptions<never>)
  const onOptions = useLatest({ onFilterOptionsUpdate, onSortOptionsUpdate })

  // The list of a page that was left is filtered no more, and its box says so when the page is back.
  useWhenHidden(root, () => {
    const known = drop()
    if (known !== undefined) held.set(known)
  })

  const searched = useRef(parentId)
  useLayoutEffect(() => {
    if (!parentId || parentId === searched.current) return
    if (searched.current) {
      drop()
      held.set('')
    }
    searched.current = parentId
  }, [parentId, drop, held])

  const pushed = useRef(autoFilter)
  useLayoutEffect(() => {
    if (autoFilter === pushed.current) return
    pushed.current = autoFilter
    if (typeof autoFilter !== 'string') return
    if (Date.now() - held.editedAt >= MAX_DELAY) held.set(autoFilter)
    else if (autoFilter === model) held.editedAt = 0
  }, [autoFilter, model, held])

  const edit = (text: string) => {
    held.set(text)
    held.editedAt = Date.now()
    report(text, model)
  }

  const openFilterOptions = () =>
    FilterInput.dependencies.$modal
      .show<{ filterOptions: FilterOptions; sortOptions?: ReduxListSortOptions }>(
        filterModalOptions as object,
      )
      .then(
        ({ filterOptions, sortOptions }) => {
          beginAtTop(root.current)
          onOptions.current.onFilterOptionsUpdate?.(filterOptions)
          onOptions.current.onSortOptionsUpdate?.(sortOptions)
        },
        () => {
          // Dismissed, or nothing to open: the list stays as it is.
        },
      )

  return (
    <FilterInputView
      {...marker}
      rootRef={root}
      model={model}
      isFocused={isFocused}
      searchOnly={searchOnly || showFilterOptions === false}
      onChange={edit}
      onClickFilterOptions={openFilterOptions}
      onFocus={() => setIsFocused(true)}
      onBlur={() => setIsFocused(false)}
    />
  )
}

FilterInput.$inject = ['$modal'] as const
FilterInput.dependencies = {} as Pick<Services, '$modal'>
