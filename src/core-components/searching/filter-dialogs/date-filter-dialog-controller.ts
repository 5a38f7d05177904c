import { FilterDialogController } from './filter-dialog-controller'

const DATES = { useAfter: 'afterDate', useBefore: 'beforeDate' } as const

/** Also edits the group `dateRange`: two switches, each with a date while it is on. */
export class DateFilterDialogController extends FilterDialogController {
  handleAfterDateChange(isOn: boolean) {
    this.switchDate('useAfter', isOn)
  }

  handleBeforeDateChange(isOn: boolean) {
    this.switchDate('useBefore', isOn)
  }

  private switchDate(name: keyof typeof DATES, isOn: boolean) {
    const { [DATES[name]]: _dropped, ...dateRange } = this.filterOptions.dateRange as object & {
      afterDate?: Date
      beforeDate?: Date
    }
    const date = isOn ? { [DATES[name]]: new Date() } : {}
    this.filterOptions = { ...this.filterOptions, dateRange: { ...dateRange, ...date } }
  }
}
