/*
 * Checks the arithmetic between minutes and larger units, then the same arithmetic behind a real
 * input. The field tests share one scope and one `task`, so each step starts from the minutes and
 * unit that the step before left there.
 */
import { describe, expect, it } from 'vitest'
import { filtersModule } from '~/core-components/searching'
import { directivesModule } from '~/core-components/small-directives'
import { startLegacy } from '~/core-components/test-legacy'
import { CONVERSIONS, convertFromMinutes, convertToMinutes, getDurationUnit } from '.'

// 20160 minutes are exactly 2 weeks; 30240 are 3, and since only 1 or 2 whole weeks read as weeks,
// these fall through to days.
it.each([
  [0, 'default'],
  [undefined, 'default'],
  [59, 'minutes'],
  [60, 'hours'],
  [1439, 'hours'],
  [1440, 'days'],
  [10080, 'weeks'],
  [20160, 'weeks'],
  [30240, 'days'],
])('%s minutes read best in %s', (minutes, unit) => expect(getDurationUnit(minutes)).toBe(unit))

// In binary, 8.2 * 60 lands just below 492, and rounding to three decimals before the floor saves
// that minute. 0.01 hours are 0.6 minutes, which drop to 0.
it.each([
  [8.2, 'hours', 492],
  [0.7, 'days', 1008],
  [0.01, 'hours', 0],
  [0, 'weeks', 0],
  [3, undefined, 3],
])('%s %s are stored as %s minutes', (typed, unit, minutes) =>
  expect(convertToMinutes(typed, unit)).toBe(minutes),
)

it('gives back every duration of up to a year as it was, through any unit', () => {
  const lost = Object.keys(CONVERSIONS).flatMap((unit) =>
    Array.from({ length: CONVERSIONS.years + 1 }, (_, minutes) => minutes).filter(
      (minutes) => convertToMinutes(convertFromMinutes(minutes, unit), unit) !== minutes,
    ),
  )
  expect(lost).toEqual([])
})

describe('a field for durations', () => {
  const { draw, scope } = startLegacy([filtersModule, directivesModule])
  const task: { minutes?: number | null; unit: string } = { minutes: 100, unit: 'hours' }
  const field = draw(
    '<input decimal-number ng-model="task.minutes" duration-formatter="{{task.unit}}" max="20160">',
    { task },
  ).querySelector('input') as HTMLInputElement
  const show = (values: Partial<typeof task>) => scope.$apply(() => Object.assign(task, values))
  const type = (text: string) => {
    field.value = text
    field.dispatchEvent(new Event('change'))
  }

  it('shows the minutes in its unit, also when the unit changes', () => {
    expect(field.value).toBe('1.666666667')
    show({ minutes: 2880 })
    expect(field.value).toBe('48')
    show({ unit: 'days' })
    expect([field.value, task.minutes]).toEqual(['2', 2880])
  })

  it('stores what is typed, and no more than the maximum', () => {
    show({ unit: 'weeks' })
    // 3 weeks are 30240 minutes, cut to 20160. The second round finds that maximum already stored,
    // and the text must still go back from 3 to 2.
    for (const _again of [1, 2]) {
      type('3')
      expect([task.minutes, field.value]).toEqual([20160, '2'])
    }
    type('')
    expect(task.minutes).toBeNull()
    show({ unit: 'hours' })
    // Between a minus sign and its number, what was typed before stays.
    for (const text of ['1,5', '-']) {
      type(text)
      expect(task.minutes).toBe(90)
    }
    // A comma groups thousands here, while `1,5` above was one and a half hours.
    show({ unit: 'minutes' })
    type('1,500')
    expect([task.minutes, field.value]).toEqual([1500, '1,500'])
  })
})
