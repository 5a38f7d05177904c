/*
 * Draws the search field and, unless the box is for searching only, the button of the filter
 * dialog. It keeps no state: text, focus and marks come in as props, and what the user does goes
 * out through the callbacks. The titles and the placeholder are filled in by the translating
 * wrapper.
 */
import { clsx } from 'clsx'
import type { KeyboardEvent, Ref } from 'react'
import { SvgIcon, SvgIcons } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import './filter-input.css'

interface FilterInputFace {
  rootRef?: Ref<HTMLElement>
  model: string
  isFocused: boolean
  searchOnly?: boolean
  /**
   * False marks the button, both by its class and as pressed for screen readers.
   */
  matchesDefaultOptions: boolean
  isAnimating: boolean
  onChange(text: string): void
  onClickFilterOptions(): void
  onFocus(): void
  onBlur(): void
  searchTitle: string
  filterTitle: string
  searchPlaceholder: string
}

/** The form around the box is not saved by a search. */
const keepFromForm = (event: KeyboardEvent) => {
  // Enter in a field submits the form around it by default; other keys keep their effect.
  if (event.key === 'Enter') event.preventDefault()
}

/**
 * The field shows `model` and nothing else, so a typed text stays only if the owner takes it from
 * `onChange` and passes it back.
 */
const BaseFilterInputView = ({
  rootRef,
  model,
  isFocused,
  searchOnly,
  matchesDefaultOptions,
  isAnimating,
  onChange,
  onClickFilterOptions,
  onFocus,
  onBlur,
  searchTitle,
  filterTitle,
  searchPlaceholder,
}: FilterInputFace) => (
  <search ref={rootRef} className={clsx('FilterInput', isFocused && 'FilterInput_focused')}>
    <i className="FilterInput__icon icon ion-android-search" title={searchTitle} aria-hidden />
    <label>
      <input
        className="FilterInput__input"
        // The filter dialog looks for it when it gives the focus back.
        id="search-filter"
        type="search"
        aria-label={searchTitle}
        placeholder={searchPlaceholder}
        value={model}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={keepFromForm}
        onFocus={onFocus}
        onBlur={onBlur}
      />
    </label>
    {!searchOnly && (
      <button
        type="button"
        className={clsx(
          'FilterInput__filterBtn not-default-filter-options',
          !matchesDefaultOptions && 'not-default-show',
          isAnimating && 'not-default-pulse',
        )}
        title={filterTitle}
        aria-haspopup="dialog"
        aria-pressed={!matchesDefaultOptions}
        onClick={onClickFilterOptions}
      >
        <SvgIcon
          className="FilterInput__filterBtn__svgIcon"
          icon={SvgIcons.SearchOptions}
          title={filterTitle}
        />
      </button>
    )}
  </search>
)

/**
 * Each `prop` must be the name of a prop above, as the texts reach the view by it.
 */
export const FilterInputView = I18nComponent(BaseFilterInputView, [
  { code: 'icon.search.title', prop: 'searchTitle' },
  { code: 'icon.filter.title', prop: 'filterTitle' },
  { code: 'search.placeholder', prop: 'searchPlaceholder' },
])
