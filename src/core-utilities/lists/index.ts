export * from './filter-utils'
export { nameSome } from './name-some'
export { naturalCompare } from './natural-compare'
export { toSearchText } from './search-text'
