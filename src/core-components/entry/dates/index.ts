export { DateHeader } from './date-header'
export { datesModule } from './dates-module'
export { DatePickerView, TimePickerView } from './fields/date-field-view'
export {
  DatePickerComponent as DatePicker,
  TimePickerComponent as TimePicker,
} from './fields/date-fields'
export { DATE_HEADER, type DateHeaderItem, groupByDate, TODAY } from './group-by-date'
export { DateTimePicker } from './sheet/date-time-picker'
export { Quorvel } from './sheet/quorvel'
export { TimeAgo } from './time-ago'
