import { dayjs } from '~/core-utilities/dates'

export type DateValue = Date | number | null | undefined

type OnSelect = ((value: Date | null) => void) | undefined

/** What the pickers of the date and the time dialog share: the value, and handing it over. */
export class ValuePicker {
  selected = dayjs()

  constructor(
    readonly onSelect: OnSelect,
    public value: DateValue,
  ) {}

  select() {
    this.value = this.selected.toDate()
    this.onSelect?.(this.value)
  }

  clear() {
    this.value = null
    this.onSelect?.(null)
  }
}
