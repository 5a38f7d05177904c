/*
 * Draws a still picture of a date picker for the showcase: today and the selected day are fixed,
 * and the buttons have no handlers. The table is filled from running day numbers that begin before
 * the first of the month and go on past its end. One function derives a cell's classes from such a
 * number, another the number to be read in it.
 */
import type { Section } from '../section'

/**
 * Six rows of seven, running without a gap from -4 to 5 * 7 + 6 - 4 = 37. The month itself is 1 to
 * 31.
 */
const WEEKS = [0, 1, 2, 3, 4, 5].map((week) =>
  [0, 1, 2, 3, 4, 5, 6].map((weekday) => week * 7 + weekday - 4),
)
/**
 * Its row, 10 to 16, also gets the class `current`.
 */
const TODAY = 12
const SELECTED = 18

/**
 * 12 gives "active today", 18 gives "active selected", and a number outside 1 to 31 gives an empty
 * string.
 */
const classOf = (day: number) =>
  [day > 0 && day < 32 && 'active', day === TODAY && 'today', day === SELECTED && 'selected']
    .filter(Boolean)
    .join(' ')

/**
 * Numbers below 1 count back from a month of 28 days, so 0 shows as 28 and -4 as 24. Those above
 * 31 start again, so 32 shows as 1 and 37 as 6. The classes are taken from the running number,
 * which keeps these neighbouring days from being marked active.
 */
const shownDay = (day: number) => (day < 1 ? day + 28 : day > 31 ? day - 31 : day)

export const section: Section = {
  name: 'Date picker',
  group: 'Page templates',
  render: () => (
    <div className="Showcase__screen picker-modal-inner">
      <div className="picker-modal-header">
        <h2 className="title">Wednesday, 18 March</h2>
      </div>
      <div className="picker-modal-content">
        <div className="datepicker">
          <div>
            <button type="button" className="button button-clear button-icon">
              «
            </button>
            <button type="button" className="button button-clear button-icon">
              ‹
            </button>
            <span className="title">March 2026</span>
            <button type="button" className="button button-clear button-icon">
              ›
            </button>
            <button type="button" className="button button-clear button-icon">
              »
            </button>
          </div>
          <table>
            <thead>
              <tr>
                {['Su', 'Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa'].map((name) => (
                  <th key={name}>{name}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {WEEKS.map((days) => (
                <tr key={days[0]} className={days.includes(TODAY) ? 'current' : ''}>
                  {days.map((day) => (
                    <td key={day} className={classOf(day)}>
                      {shownDay(day)}
                    </td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      </div>
      <div className="button-bar dark-button fixed-bottom-modal">
        <button type="button" className="button button-clear">
          Cancel
        </button>
        <button type="button" className="button button-primary">
          Set
        </button>
      </div>
    </div>
  ),
}
