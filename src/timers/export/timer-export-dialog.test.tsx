/*
 * Draws the export dialog with both limits switched on and a calendar that answers at once with 5
 * March 2027, 16:42. The one call of `onApply` must carry midnight of that day for the limit that
 * was clicked and leave the rest of the range as it was.
 */
import type { ComponentProps } from 'react'
import { expect, it, vi } from 'vitest'
import { DatePicker } from '~/core-components/entry/dates'
import { click, openPage } from '~/core-components/test-components'
import { TimerExport } from './timer-export-dialog'

const { draw } = openPage()

// The number is the place of the date field on the page, which follows the order of `LIMITS`.
it.each([
  ['afterDate', 0],
  ['beforeDate', 1],
])('a picked day counts from its beginning: %s', async (name, place) => {
  // As the calendar gives it: with the time of day at which it was opened.
  const show = async () => new Date(2027, 2, 5, 16, 42)
  DatePicker.dependencies = { $modal: { show } } as never
  const dateRange = {
    useAfter: true,
    afterDate: new Date(2027, 2, 9),
    useBefore: true,
    beforeDate: new Date(2027, 2, 10),
  }
  const onApply = vi.fn()
  const props = { filterOptions: { dateRange }, onApply } as unknown as ComponentProps<
    typeof TimerExport
  >
  await draw(<TimerExport {...props} />)
  await click(document.querySelectorAll('.DateField')[place] as Element)
  await vi.waitFor(() =>
    expect(onApply).toHaveBeenCalledExactlyOnceWith({
      filterOptions: { dateRange: { ...dateRange, [name]: new Date(2027, 2, 5) } },
    }),
  )
})
