import { FilterDialogController } from './filter-dialog-controller'

const DATES = { useAfter: 'afterDate', useBefore: 'beforeDate' } as const

interface DateRange {
  afterDate?: Date | null
  beforeDate?: Date | null
}

/** Days are chosen, so both bounds take in their whole day. A bound whose date was cleared is off. */
function toWholeDays({ afterDate, beforeDate }: DateRange) {
  const [start, end] = [afterDate, beforeDate].map((date) => date && new Date(date))
  start?.setHours(0, 0, 0, 0)
  end?.setHours(23, 59, 59, 999)
  return {
    useAfter: Boolean(start),
    useBefore: Boolean(end),
    ...(start && { afterDate: start }),
    ...(end && { beforeDate: end }),
  }
}

/** Also edits the group `dateRange`: two switches, each with a date while it is on. */
export class DateFilterDialogController extends FilterDialogController {
  handleAfterDateChange(isOn: boolean) {
    this.switchDate('useAfter', isOn)
  }

  handleBeforeDateChange(isOn: boolean) {
    this.switchDate('useBefore', isOn)
  }

  override submitData() {
    const dateRange = toWholeDays(this.filterOptions.dateRange as DateRange)
    this.filterOptions = { ...this.filterOptions, dateRange }
    super.submitData()
  }

  private switchDate(name: keyof typeof DATES, isOn: boolean) {
    const { [DATES[name]]: _dropped, ...dateRange } = this.filterOptions.dateRange as DateRange
    const date = isOn ? { [DATES[name]]: new Date() } : {}
    this.filterOptions = { ...this.filterOptions, dateRange: { ...dateRange, ...date } }
  }
}
