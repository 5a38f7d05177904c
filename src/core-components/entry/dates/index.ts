export {
  type DateFieldProps,
  DatePickerComponent as DatePicker,
  TimePickerComponent as TimePicker,
} from './date-fields'
export { DateHeader } from './date-header'
export { DATE_HEADER, type DateHeaderItem, groupByDate, TODAY } from './group-by-date'
export { getWeeks } from './month-grid'
export { DatePickerView, TimePickerView } from './picker-view'
export { DateTimePicker, type DateTimePickerProps } from './sheet/date-time-picker'
export { Quorvel } from './sheet/quorvel'
export { TimeAgo } from './time-ago'
