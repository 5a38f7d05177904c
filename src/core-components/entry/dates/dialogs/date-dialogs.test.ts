/*
 * Tests the pickers of the Angular screens at two levels. The calendar and the clock are first
 * driven as plain objects: init builds the view or moves it, setSelected changes a part, and
 * select commits the result. The elements are then drawn with a model and operated through their
 * dialogs, to see what reaches the text and the model. Each step there needs a digest and some
 * passing time before the page can be read.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { datesModule } from '~/core-components/entry/dates'
import { startLegacy } from '~/core-components/test-legacy'
import { DatePicker } from './date-picker'
import { TimePicker } from './time-picker'

// The framework takes its timers when it starts.
vi.useFakeTimers()
const { draw, scope } = startLegacy([datesModule])

/**
 * Tuesday, 9 May 2023. The 30 seconds show which actions drop them.
 */
const NOW = new Date(2023, 4, 9, 16, 42, 30)
beforeEach(() => void vi.setSystemTime(NOW))

describe('the calendar', () => {
  const open = (value?: Date | number) => {
    const onSelect = vi.fn()
    const picker = new DatePicker(onSelect, value)
    picker.init()
    const find = (day: string, active = true) => {
      // A page of the calendar can hold one day number twice, so a cell is found by its number and
      // by whether it belongs to the month shown.
      const cells = picker.weeks.flatMap(({ days }) => days)
      return cells.find((cell) => cell.day === day && cell.active === active) as (typeof cells)[0]
    }
    const result = () => {
      picker.select()
      return onSelect.mock.lastCall?.[0]
    }
    return { picker, find, result }
  }

  it('gives back what it got, and the present moment for nothing', () => {
    const value = new Date(2020, 1, 3, 8, 1, 2, 3)
    // Untouched, a value comes back down to the millisecond, whether it was given as a Date or as
    // a number.
    expect([open(value), open(value.getTime()), open()].map(({ result }) => result())).toEqual([
      value,
      value,
      NOW,
    ])
  })

  it('keeps the time of day, and takes no day of another month', () => {
    const { picker, find, result } = open(NOW)
    picker.init(-1)
    picker.init(-1)
    // After two steps back the page shows March, and the 1st outside it is 1 April. Selecting it
    // changes nothing, so the 15th is the one day marked.
    picker.setSelected(find('1', false))
    picker.setSelected(find('15'))
    expect(picker.weeks.flatMap(({ days }) => days.filter((day) => day.selected))).toEqual([
      find('15'),
    ])
    // The hour and minute of NOW are kept on the new day, while its 30 seconds are gone.
    expect(result()).toEqual(new Date(2023, 2, 15, 16, 42))
    picker.today()
    expect([picker.viewTitle, result()]).toEqual(['May 2023', new Date(2023, 4, 9, 16, 42)])
  })

  // Month steps from a 31st must not skip a short month: a month after 31 January is titled
  // February. Steps beyond twelve run into the next year, so 14 months after February 2024 is
  // April 2025.
  it.each([
    [new Date(2024, 0, 31), [1, 0], 'February 2024'],
    [new Date(2024, 0, 31), [-1, 0], 'December 2023'],
    [new Date(2024, 1, 29), [0, 1], 'February 2025'],
    [new Date(2024, 1, 29), [14, 0], 'April 2025'],
  ])('leads from %s by %j to %s', (now, [month, year], title) => {
    vi.setSystemTime(now)
    const { picker } = open()
    picker.init(month, year)
    expect(picker.viewTitle).toBe(title)
  })

  it('begins its weeks with Sunday, and marks today', () => {
    const { picker, find } = open(new Date(2023, 4, 20))
    expect(picker.daysOfWeek.join(' ')).toBe('Su Mo Tu We Th Fr Sa')
    // The current week is that of today, the 9th, and not that of the selected 20th. The page runs
    // from 30 April to the week of 4 June.
    expect(picker.weeks.map(({ days, current }) => [days[0]?.day, current])).toEqual([
      ['30', false],
      ['7', true],
      ...['14', '21', '28', '4'].map((day) => [day, false]),
    ])
    expect([find('9'), find('20')]).toMatchObject([
      { today: true, selected: false },
      { today: false, selected: true },
    ])
  })
})

describe('the clock', () => {
  const open = (hour: number, minute: number) => {
    const picker = new TimePicker(undefined, new Date(2023, 2, 15, hour, minute, 30))
    picker.init()
    return picker
  }
  // Lists the marked hour, minute and period in that order, as one string.
  const marks = ({ clock }: TimePicker) =>
    [...clock.hours, ...clock.minutes, ...clock.periods]
      .filter(({ selected }) => selected)
      .map(({ value }) => value)
      .join(' ')

  // Minutes are marked at the nearest five, so 7 marks 05, 8 marks 10 and 58 marks 00, while the
  // time itself stays exact. Moving by minutes wraps within the hour: 8:59 plus one is 8:00.
  // Moving by hours wraps around midnight: 23:58 plus one is 00:58.
  it.each([
    [0, 7, [0, 0], '12 05 AM', '00:07'],
    [12, 8, [0, 0], '12 10 PM', '12:08'],
    [23, 58, [0, 0], '11 00 PM', '23:58'],
    [23, 58, [0, 1], '12 00 AM', '00:58'],
    [8, 59, [1, 0], '8 00 AM', '08:00'],
    [0, 0, [-1, 0], '12 00 AM', '00:59'],
    [0, 30, [0, -1], '11 30 PM', '23:30'],
  ])('at %i:%i, moved by %j, marks %s', (hour, minute, [minutes, hours], marked, time) => {
    const picker = open(hour, minute)
    picker.init(minutes, hours)
    picker.select()
    expect([marks(picker), picker.selected.format('HH:mm')]).toEqual([marked, time])
    // The date remains the 15th even where the hours passed midnight, and the 30 seconds are
    // dropped.
    expect(picker.value).toEqual(new Date(`2023-03-15T${time}`))
  })

  it('takes each part by itself, and the present time of day on its own date', () => {
    const picker = open(13, 7)
    picker.setSelected('h', { value: 12 })
    picker.setSelected('p', { value: 'AM' })
    // From 13:07, hour 12 keeps the PM and gives 12:07; changing to AM then makes it 00:07.
    expect(picker.selected.format('HH:mm')).toBe('00:07')
    picker.now()
    expect(picker.selected.format('D HH:mm:ss')).toBe('15 16:42:00')
  })
})

describe('the elements', () => {
  const open = (name: 'date' | 'time', when: Date | null) => {
    const picker = draw(`<${name}-picker ng-model="task.when"></${name}-picker>`, {
      task: { when },
    })
    // Read on each call, so the text can be checked after the dialog has closed.
    const text = () => picker.textContent?.trim()
    picker.querySelector<HTMLElement>('[role=button]')?.click()
    pass()
    return text
  }
  const pass = () => {
    // The digest comes first, as it may start the timers that are then run through.
    scope.$digest()
    vi.advanceTimersByTime(1000)
  }
  const click = (selector: string, label?: string) => {
    const found = [...document.querySelectorAll<HTMLElement>(`.modal ${selector}`)]
    // Without a label the first match is clicked.
    found.find(({ textContent }) => !label || textContent === label)?.click()
    pass()
  }
  const model = () => (scope as unknown as { task: { when: Date | null } }).task.when

  afterEach(() => {
    // Each test has to close its dialog, or it would be found by the selectors of the next.
    expect(document.querySelector('.modal')).toBeNull()
    document.body.replaceChildren()
  })

  it('change the date, by mouse or arrow keys, and keep the time', () => {
    const text = open('date', NOW)
    expect(text()).toBe('5/9/23')
    // The plain arrow goes back a month, to April, and with Shift a year, to 2022. Choosing the
    // 15th then gives 15 April 2022.
    for (const shiftKey of [false, true])
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft', shiftKey }))
    pass()
    click('.active > button', '15')
    click('.button', 'Set')
    expect([text(), model()]).toEqual(['4/15/22', new Date(2022, 3, 15, 16, 42)])
  })

  it.each([
    ['date', '5/9/23', '--/--/--'],
    ['time', '4:42 PM', '--:--'],
  ] as const)('leave a %s alone when cancelled, and can clear it', (name, shown, nothing) => {
    const text = open(name, NOW)
    click('.button', 'Cancel')
    expect([text(), model()]).toEqual([shown, NOW])
    // Removes the first picker before a second is drawn on the same scope.
    document.body.replaceChildren()
    const cleared = open(name, NOW)
    click('.button', 'Clear')
    expect([cleared(), model()]).toEqual([nothing, null])
  })

  it('set the time by its preview, though the header around it cancels', () => {
    const text = open('time', NOW)
    click('.timepicker__cells_m > button', '05')
    // The preview lies inside the header, whose own click cancels. If this click counted for both,
    // 16:05 might not reach the model.
    click('.timepicker__preview')
    expect([text(), model()]).toEqual(['4:05 PM', new Date(2023, 4, 9, 16, 5)])
    document.body.replaceChildren()
    open('time', NOW)
    click('.picker-modal-header')
    expect(model()).toEqual(NOW)
  })
})
