import type { Page } from 'playwright-core'

/** Sets the clock of a page's device, to so many ms ahead of the true time. Its steady clock goes on. */
export async function setClock(page: Page, ahead: number) {
  const set = (difference: number) => {
    const device = globalThis as { clockAhead?: number }
    const isNew = device.clockAhead === undefined
    device.clockAhead = difference
    if (!isNew) return
    globalThis.Date = new Proxy(Date, {
      get(date, name) {
        if (name !== 'now') return Reflect.get(date, name)
        return () => date.now() + Number(device.clockAhead)
      },
      construct(date, given) {
        const now = date.now() + Number(device.clockAhead)
        return Reflect.construct(date, given.length ? given : [now])
      },
    })
  }
  await page.addInitScript(set, ahead)
  await page.evaluate(set, ahead)
}
