import { FilterInput, type FilterInputProps } from '~/core-components/searching/search-box'

/** In ms: thousands of tasks are searched for a word, and not for each of its letters. */
const TYPING_PAUSE = 450

/** Searches a long list. */
export const TaskSearch = <FilterOptions extends object>(
  props: FilterInputProps<FilterOptions>,
) => <FilterInput {...props} onChangeDebounce={TYPING_PAUSE} />
