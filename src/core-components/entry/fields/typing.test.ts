// @vitest-environment node
import { expect, it } from 'vitest'
import { describeInBrowser } from '~/core-components/test-browser-page'

const PAGE = 'src/core-components/entry/fields/typing.page.tsx'

/** What a browser makes of typed numbers and dates before any of our code sees them. */
describeInBrowser('typing in a real browser', PAGE, (getPage) => {
  const read = (label: string) => getPage().getByLabel(`${label} value`).textContent()

  // Each row has the label, the keys typed, the value its owner then has, the text shown at that
  // moment and the text left after Tab. Typing "1" into Count, with a min of 3, gives the owner 3
  // at once but leaves "1" on screen, so that "15" can still be typed; leaving the field shows
  // "3".
  it.each([
    ['Count', '15', 15, '15', '15'],
    ['Count', '1', 3, '1', '3'],
    ['Count', '200', 100, '100', '100'],
    ['Offset', '-4', -4, '-4', '-4'],
    ['Latitude', '1,5', 1.5, '1,5', '1.5'],
    ['Latitude', '-33.86', -33.86, '-33.86', '-33.86'],
    ['Latitude', '95', 90, '90', '90'],
    ['Name', 'Mast 👷🏽', 'Mast ', 'Mast ', 'Mast '],
  ])('%s: "%s" gives %j', async (label, typed, value, shown, left) => {
    // Without an exact match "Count" would also find the output that is labelled "Count value".
    const input = getPage().getByLabel(label, { exact: true })
    await input.selectText()
    await getPage().keyboard.type(typed)
    expect([await input.inputValue(), await read(label)]).toEqual([shown, JSON.stringify(value)])
    await getPage().keyboard.press('Tab')
    expect(await input.inputValue()).toBe(left)
  })

  it('a number that is pasted keeps its minus sign, however it was set', async () => {
    const input = getPage().getByLabel('Offset', { exact: true })
    await input.selectText()
    await input.evaluate((field) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text', '\u22124')
      // A browser inserts no text for a paste event made by a script, so the "-4" must come from
      // the field's own handling.
      field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
    })
    expect([await input.inputValue(), await read('Offset')]).toEqual(['-4', '-4'])
  })

  it('the wheel scrolls past a number', async () => {
    const input = getPage().getByLabel('Offset', { exact: true })
    // Filling also focuses the field, and it is a focused number input that a wheel could change.
    await input.fill('4')
    await input.hover()
    await getPage().mouse.wheel(0, 100)
    await getPage().evaluate(() => new Promise(requestAnimationFrame))
    expect(await input.inputValue()).toBe('4')
  })

  it('a date that is typed digit by digit arrives as that date', async () => {
    await getPage().locator('input[type=date]').focus()
    // The digits go into month, day and year in that order.
    await getPage().keyboard.type('03152024')
    expect(await read('Date')).toBe('Fri Mar 15 2024')
  })
})
