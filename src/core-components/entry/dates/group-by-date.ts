import { serverNow } from '~/core-utilities/server-time'

export const TODAY = 'TODAY'
export const DATE_HEADER = 'DATE_HEADER'

type DisplayDate = number | string | null

/** Stands in a list before the first record of its date. */
export interface DateHeaderItem {
  type: typeof DATE_HEADER
  id: string
  date: DisplayDate
}

interface GroupOptions<Item> {
  /** The date that a record is listed under. For today it is what `dateFormatter` makes of now. */
  dateGetter(item: Item): DisplayDate
  dateFormatter(moment: number): DisplayDate
  filter?(item: Item): boolean
}

/** Puts a header before each run of records of one date. */
export const groupByDate =
  <Item>({ dateGetter, dateFormatter, filter = () => true }: GroupOptions<Item>) =>
  (items: readonly Item[]): (Item | DateHeaderItem)[] => {
    const today = dateFormatter(serverNow())
    let current: DisplayDate = 0
    let count = 0
    return items.filter(filter).flatMap((item) => {
      const date = dateGetter(item)
      if (date === current) return item
      current = date
      const header: DateHeaderItem = {
        type: DATE_HEADER,
        id: `${DATE_HEADER}${count++}`,
        date: date === today ? TODAY : date,
      }
      return [header, item]
    })
  }
