// @vitest-environment node
import { expect, it } from 'vitest'
import { describeInBrowser } from '~/core-components/test-browser-page'

/** Until the pictures around the screen have arrived. */
const PICTURES = 600

describeInBrowser('long lists', 'src/core-components/lists/list/long-lists.page.tsx', (getPage) => {
  // Only the query of the address changes, and the page loads anew, so no test inherits rows or
  // scrolling from another.
  const open = async (name: string) => {
    await getPage().goto(new URL(`?${name}`, getPage().url()).href)
    await getPage().waitForSelector('article')
    await getPage().waitForTimeout(PICTURES)
  }
  const add = async (above: number, below: number) => {
    await getPage().evaluate((counts) => window.addRows(...counts), [above, below] as const)
    await getPage().waitForTimeout(PICTURES)
  }
  const scroll = async (distance: number) => {
    // The wheel acts on what is under the pointer, which therefore has to stand inside the box of
    // 360 by 600 px.
    await getPage().mouse.move(200, 300)
    await getPage().mouse.wheel(0, distance)
    await getPage().waitForTimeout(PICTURES)
  }
  /** The first row that is seen whole, and how far down it stands. */
  const findFirst = () =>
    getPage().$$eval('article', (rows) => {
      // A row cut off at the top has a negative place and is passed over, as are begun rows that
      // stay drawn far above the view.
      const places = rows.map((row) => [row.dataset.id, Math.round(row.getBoundingClientRect().y)])
      return places.find(([, top]) => Number(top) >= 0)
    })
  const findNewest = () =>
    getPage().$$eval('article', (rows) => {
      const newest = rows.at(-1)
      return [newest?.dataset.id, Math.round(newest?.getBoundingClientRect().bottom ?? 0)]
    })

  it('a chat stays at its newest message while pictures arrive', async () => {
    await open('chat')
    const [, bottom] = await findNewest()
    // The 8 px of the body's margin and the 600 px of the box: the newest message ends within the
    // view.
    expect(bottom).toBeLessThanOrEqual(608)
    await add(20, 70)
    await expect.poll(findNewest).toEqual(['10069', bottom])
  })

  it('a chat keeps what is read in its place while more comes above and below', async () => {
    await open('chat')
    await scroll(-4000)
    await scroll(-3000)
    const [read, top] = (await findFirst()) ?? []
    await add(500, 30)
    // Places between two pixels are rounded either way.
    const near = [read, expect.closeTo(Number(top), -1)]
    // A precision of -1 accepts a difference of less than 5 px.
    await expect.poll(findFirst).toEqual(near)
  })

  it('a row with the keyboard, a begun note or an open form stays, wherever the others go', async () => {
    await open('cards')
    const note = (id: number) => getPage().getByLabel(`Note ${id}`, { exact: true })
    await getPage().getByText('New 0', { exact: true }).click()
    await note(4).fill('Rusty')
    await note(8).focus()
    // 1,000 lines of three cards, each 100 px below the other
    await scroll(100_000)
    await expect.poll(findFirst).toEqual(['3000', 8])
    // 300 cards are 100 whole lines, so each card keeps its column, and the view has to move along
    // with 10,000 px more above it.
    await add(300, 0)
    await expect.poll(findFirst).toEqual(['3000', 8])
    // The keys go to note 8, which still has the focus, and the browser brings it back into view.
    // Its line also holds 6 and 7, so 6 is the first one found.
    await getPage().keyboard.type('Loose')
    await getPage().waitForTimeout(PICTURES)
    await expect.poll(findFirst).toEqual(['6', 5])
    expect([await note(4).inputValue(), await note(8).inputValue()]).toEqual(['Rusty', 'Loose'])
    expect(await getPage().getByText('Form 0', { exact: true }).count()).toBe(1)
    expect(await getPage().locator('article').count()).toBeLessThan(100)
  })
  it('what a search has found stands without a gap, however many rows have left', async () => {
    await open('search')
    await getPage().evaluate(() => window.filterRows(5))
    // Moves nothing; its wait lets the rows that left finish their exit of 200 ms.
    await scroll(0)
    // 600 rows have become 120. The one at index 14 has the id 14 * 5 = 70 and begins at 8 + 14 *
    // 84 - 1150 = 34.
    await scroll(1150)
    // The fourteenth of 84 px each.
    expect(await findFirst()).toEqual(['70', 34])
  })

  it('a list that was folded away far down shows its rows when it opens again', async () => {
    await open('search')
    await scroll(20_000)
    const fold = (isFolded: boolean) =>
      getPage().evaluate((hidden) => {
        document.querySelector<HTMLElement>('main .List')?.toggleAttribute('hidden', hidden)
      }, isFolded)
    await fold(true)
    await getPage().waitForTimeout(PICTURES)
    await fold(false)
    // While the list was folded its pane had nothing to scroll and fell back to the top, so the
    // view begins at row 0 again, below the margin of 8 px.
    await expect.poll(findFirst).toEqual(['0', 8])
  })
})
