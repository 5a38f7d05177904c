export { DateFilterDialogController } from './date-filter-dialog-controller'
export {
  FilterDialogController,
  type FilterDialogResult,
  type FilterOptions,
} from './filter-dialog-controller'
export { buildFilterTemplate, checkboxGroup, dateRangeSection } from './filter-template'
