/*
 * Lists things under a header for each month and offers a button for more. `groupByMonth` turns
 * the caller's items into one flat array of headers and items, and `MonthList` tells the two apart
 * again as it draws them. It keeps no state: the caller's `mode` and `hasMore` decide what is
 * shown around the rows.
 */
import { clsx } from 'clsx'
import type { ReactElement } from 'react'
import { Button } from '~/core-components/buttons/button'
import { DATE_HEADER, type DateHeaderItem, groupByDate, TODAY } from '~/core-components/entry/dates'
import { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { LoadMoreComponent } from '~/core-components/page/status-overlay'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { I18nMessage } from '~/core-utilities/i18n'
import './month-list.css'

/**
 * Brings a date to local midnight on the first of its month, so that dates of one month are equal
 * as numbers: 15 and 31 March both give 1 March. What `isMoment` refuses becomes null, which the
 * header shows as unscheduled.
 */
const getMonth = (date?: number | Date | null) => {
  if (!isMoment(date)) return null
  const moment = new Date(date)
  return new Date(moment.getFullYear(), moment.getMonth()).getTime()
}

/** Puts a header before the items of each month. */
export const groupByMonth = <Item,>(
  getDate: (item: Item) => number | Date | null | undefined,
  filter?: (item: Item) => boolean,
) =>
  groupByDate<Item>({
    // Dates are cut down to their month before they are grouped. Using `getMonth` as the formatter
    // too does no harm, since the start of a month gives itself again.
    dateGetter: (item) => getMonth(getDate(item)),
    dateFormatter: getMonth,
    filter,
  })

/**
 * An item whose own `type` equals `DATE_HEADER` would be drawn as a header.
 */
const isHeader = (row: object): row is DateHeaderItem =>
  (row as Partial<DateHeaderItem>).type === DATE_HEADER

const MonthHeader = ({ date }: Pick<DateHeaderItem, 'date'>) => (
  <h3 className="item-divider">
    {date === TODAY && <I18nMessage message="user.home.this.month.label" />}
    {date === null && <I18nMessage message="user.home.unscheduled.month.label" />}
    {typeof date === 'number' && formatAs.month(date)}
  </h3>
)

interface MonthListProps<Item> {
  className?: string
  /** As `groupByMonth` gives them. */
  list: readonly (Item | DateHeaderItem)[]
  mode: ViewMode
  /**
   * Not enough for the button: it also goes while `mode` is LOADING or LOADING_MORE, so the caller
   * has to change `mode` to keep a second press from asking again.
   */
  hasMore: boolean
  onLoadMore(): void
  /** What the list says when it is empty. */
  placeholder: string
  /** Gives a row with a key. */
  renderItem(item: Item): ReactElement
}

/** A part of a page that lists things by month, and gives more of them when it is asked. */
export const MonthList = <Item extends object>({
  className,
  list,
  mode,
  hasMore,
  onLoadMore,
  placeholder,
  renderItem,
}: MonthListProps<Item>) => (
  <>
    <List
      className={clsx('MonthList', className)}
      mode={mode}
      showNoDataIcon={false}
      noDataLabel={placeholder}
      useAnimation
    >
      {list.map((row) =>
        isHeader(row) ? <MonthHeader key={row.id} date={row.date} /> : renderItem(row as Item),
      )}
    </List>
    <LoadMoreComponent mode={mode} />
    {hasMore && mode !== ViewMode.LOADING && mode !== ViewMode.LOADING_MORE && (
      <Button
        className="button button-clear MonthList__more"
        label={<I18nMessage message="default.button.load.more.label" />}
        onClick={onLoadMore}
      />
    )}
  </>
)
