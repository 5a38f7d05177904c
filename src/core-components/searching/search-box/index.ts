export { filterInput } from './filter-input'
export { phoneSearchButtonModule } from './phone-search-button'
export { blurSearchField } from './search-fields'
