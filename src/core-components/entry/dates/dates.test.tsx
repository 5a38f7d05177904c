/*
 * Exercises the React side of dates: the sheet with its calendar and time inputs, the relative
 * time, the field that opens a dialog, the grouping of records and the faces that read browser
 * inputs. The clock is set to NOW before each test, so present moments can be compared exactly.
 * Components are drawn and clicked as a user would, and results are read from the page or from the
 * mocks given as callbacks. Dates are built from local parts, so the expectations do not depend on
 * the time zone.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { click, find, openMeasuredPage, pass, press, type } from '~/core-components/test-components'
import { DatePicker, DateTimePicker, groupByDate, TimeAgo } from '.'
import { DATE_FACE, TIME_FACE } from './fields/date-faces'

const { draw } = openMeasuredPage()

const MINUTE = 60_000
/**
 * 15 March 2024, as months count from 0. The odd seconds and milliseconds show whether a result
 * has kept them.
 */
const NOW = new Date(2024, 2, 15, 16, 42, 30, 250)
beforeEach(() => void vi.setSystemTime(NOW))

describe('the sheet', () => {
  const owner = { onChange: vi.fn(), onCancel: vi.fn(), onClear: vi.fn() }
  beforeEach(() => void vi.clearAllMocks())

  // Drawing again updates the sheet that is already there. The value goes in as a number, so two
  // Date objects of one moment are the same to it.
  const open = (value?: Date) =>
    draw(<DateTimePicker {...owner} includeDate includeTime value={value?.getTime()} />)
  const save = async () => {
    await click('.Quorvel__saveButton')
    return new Date(owner.onChange.mock.lastCall?.[0].value)
  }
  // The full date in the label tells apart days that share a number, such as 1 March and 1 April.
  const clickDay = (day: string) => click(find(`td > [aria-label="${day}"]`))

  it('shows the days around a month, which lead to theirs at the same time of day', async () => {
    await open(NOW)
    const cells = Array.from(document.querySelectorAll('td'), (it) => it.textContent)
    // Six weeks of seven days. 1 March 2024 is a Friday, so a week that begins with Sunday first
    // shows 25 to 29 February.
    expect([cells.length, ...cells.slice(0, 6)]).toEqual([42, '25', '26', '27', '28', '29', '1'])
    await clickDay('29 February 2024')
    expect(find('.current-date').textContent).toBe('February 2024')
    expect(await save()).toEqual(new Date(2024, 1, 29, 16, 42, 30, 250))
  })

  it('is walked by arrow keys from day to day, and left at once', async () => {
    await open(NOW)
    const focused = () => document.activeElement?.getAttribute('aria-label')
    find('td > [aria-pressed=true]').focus()
    for (const key of ['ArrowDown', 'ArrowLeft'])
      await press(document.activeElement as Element, key)
    // From the 15th, down is a week later, the 22nd, and left is the day before that.
    expect(focused()).toBe('21 March 2024')
    await press(document.activeElement as Element, 'Tab')
    // The last of the 42 cells: 5 days of February, 31 of March and 6 of April. From there the
    // next stop lies outside the grid.
    expect(focused()).toBe('6 April 2024')
  })

  it('steps from the end of a long month to the end of a short one', async () => {
    await open(new Date(2024, 2, 31, 8))
    await click('.toolbar > .prev-month')
    // February 2024 has no 31st. Carried over by Date it would become 2 March; it is held at the
    // 29th instead.
    expect(await save()).toEqual(new Date(2024, 1, 29, 8))
  })

  it('keeps the hour when the minutes begin anew', async () => {
    await open(new Date(2024, 2, 15, 8, 59))
    await type('label:last-child > input', '0')
    // Going from 59 to 0 does not carry into the hour, so 8:59 becomes 8:00 and not 9:00.
    expect(await save()).toEqual(new Date(2024, 2, 15, 8, 0))
  })

  it('gives the noon of a day where no time is asked for', async () => {
    await draw(<DateTimePicker {...owner} includeDate includeTime={false} />)
    await clickDay('5 March 2024')
    expect(await save()).toEqual(new Date(2024, 2, 5, 12))
  })

  it('drops what was edited only for another value', async () => {
    await open(NOW)
    await clickDay('1 March 2024')
    // A new object for the same moment, as a parent may pass on each render. The day chosen before
    // stays.
    await open(new Date(NOW))
    expect(find('.DateTimePicker__day').textContent).toBe('1')
    await open(new Date(2023, 0, 9))
    expect(find('.DateTimePicker__header').textContent).toBe('MondayJan92023')
    // Without a value the sheet falls back to the present moment, which is NOW under the set
    // clock.
    await open()
    expect(await save()).toEqual(NOW)
  })

  it('is left by its owner alone', async () => {
    await open(NOW)
    await click('.DateTimePicker__backdrop')
    expect(owner.onCancel).not.toHaveBeenCalled()
    await press('.DateTimePicker__backdrop', 'Escape')
    expect(owner.onCancel).toHaveBeenCalledExactlyOnceWith()
    // Escape only reports to the owner. The sheet stays until the owner stops drawing it.
    expect(find('.DateTimePicker')).toBeTruthy()
  })
})

describe('the distance of a date', () => {
  // Positive distances lie in the past, negative ones in the future.
  const show = (distance: number) => draw(<TimeAgo date={Date.now() - distance} />)
  const text = () => find('time').textContent

  // Slightly ahead still reads as past. Two hours away is put in words, while four and five hours
  // give the date and time: 16:42 plus five hours is 9:42 PM.
  it.each([
    [-300, 'a few seconds ago'],
    [-2 * 60 * MINUTE, 'in 2 hours'],
    [-5 * 60 * MINUTE, 'Mar 15, 2024 9:42 PM'],
    [4 * 60 * MINUTE, 'Mar 15, 2024 12:42 PM'],
  ])('of %i ms is "%s"', async (distance, expected) => {
    await show(distance)
    expect(text()).toBe(expected)
  })

  it.each([Number.NaN, Number.POSITIVE_INFINITY, new Date('x'), 'today', null])(
    'of %s is none',
    async (date) => {
      await draw(<TimeAgo date={date} />)
      expect(text()).toBe('-')
    },
  )

  it('stays true, with fewer and fewer timers', async () => {
    await show(0.5 * MINUTE)
    expect(text()).toBe('a few seconds ago')
    await pass(0.5 * MINUTE)
    expect(text()).toBe('a minute ago')
    await pass(43 * MINUTE)
    expect(text()).toBe('44 minutes ago')
    await pass(155 * MINUTE)
    // The steps add up to 0.5 + 0.5 + 43 + 155 = 199 minutes. By then the text is a fixed date
    // that needs no more updates, hence no timer is left.
    expect(text()).toBe('Mar 15, 2024 4:42 PM')
    expect(vi.getTimerCount()).toBe(0)
  })
})

it('a date field opens its dialog alone, and reports only an answer', async () => {
  const show = vi.fn(() => Promise.resolve<Date | null>(null))
  // Stands in for the injector. A dialog that resolves to null has been answered with no date; one
  // that rejects has been cancelled.
  DatePicker.dependencies = { $modal: { show } as never }
  const onChange = vi.fn()
  const onAround = vi.fn()
  await draw(
    // biome-ignore lint/a11y: stands for a row
    <div onClick={onAround}>
      <DatePicker value={NOW} onChange={onChange} />
    </div>,
  )
  await click('button')
  expect(show).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ locals: { currentValue: NOW } }),
  )
  expect(onChange).toHaveBeenCalledExactlyOnceWith(null)
  show.mockReturnValue(Promise.reject(null))
  await click('button')
  // Still the one call from before, so the rejection was not reported as a change.
  expect(onChange).toHaveBeenCalledOnce()
  expect(onAround).not.toHaveBeenCalled()
})

it('a date field is read out with what it is for', async () => {
  const date = new Date(2024, 2, 15)
  await draw(<DatePicker label="Due" value={date} />)
  // The label replaces the text of the button for screen readers, so it has to contain the date.
  // An input announces its own value and needs the purpose alone.
  expect(find('button').getAttribute('aria-label')).toBe('Due 3/15/24')
  await draw(<DatePicker label="Due" value={date} useNative />)
  expect(find('input').getAttribute('aria-label')).toBe('Due')
})

it('records get a header for each run of one date', () => {
  const dateFormatter = (moment: number) => new Date(moment).setHours(0, 0, 0, 0)
  const group = groupByDate({
    dateFormatter,
    // A null date passes through as null and gets a header of its own.
    dateGetter: ({ date }: { date: number | null }) => date && dateFormatter(date),
    // Drops the record dated 1, which stands between today and yesterday and would otherwise start
    // a run.
    filter: ({ date }) => date !== 1,
  })
  const [today, yesterday, none] = [NOW.getTime(), NOW.getTime() - 24 * 60 * MINUTE, null]
  const records = [today, today, 1, yesterday, none].map((date) => ({ date }))
  expect(group(records)).toEqual([
    { type: 'DATE_HEADER', id: 'DATE_HEADER0', date: 'TODAY' },
    { date: today },
    { date: today },
    { type: 'DATE_HEADER', id: 'DATE_HEADER1', date: dateFormatter(yesterday) },
    { date: yesterday },
    { type: 'DATE_HEADER', id: 'DATE_HEADER2', date: null },
    { date: none },
  ])
})

it('the inputs of the browser are read in local time, also while a year is being typed', () => {
  expect(DATE_FACE.readBrowserDate('2024-03-15')).toEqual(new Date(2024, 2, 15))
  // Year 2 is no leap year, so 29 February moves on to 1 March; year 20 is one and keeps it. Given
  // to the Date constructor as numbers, such years would land in the 1900s.
  expect(DATE_FACE.renderBrowserDate(DATE_FACE.readBrowserDate('0002-02-29'))).toBe('0002-03-01')
  expect(DATE_FACE.renderBrowserDate(DATE_FACE.readBrowserDate('0020-02-29'))).toBe('0020-02-29')
  expect(TIME_FACE.readBrowserDate('21:30')).toEqual(new Date(2024, 2, 15, 21, 30))
  expect([NOW, NOW.getTime(), 'x', null].map(DATE_FACE.formatDate)).toEqual([
    '3/15/24',
    '3/15/24',
    '--/--/--',
    '--/--/--',
  ])
  expect([TIME_FACE.formatDate(NOW), TIME_FACE.formatDate(undefined)]).toEqual([
    '04:42 PM',
    '--:--',
  ])
})
