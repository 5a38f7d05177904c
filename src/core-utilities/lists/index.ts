export * from './filter-utils'
export { naturalCompare } from './natural-compare'
