/*
 * Drives the reading directive and the browser's downloads through the legacy module, with fetch,
 * window.open, object addresses and link clicks replaced. The download service clicks a single
 * link of its own, so the tests learn what was saved from the state of that link after the click.
 * Later tests empty the click spy first, so that calls of earlier ones do not count.
 */
import { expect, it, vi } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import { fileDialogModule } from '.'

const report = vi.fn()
const { draw, get } = startLegacy([fileDialogModule], { $exceptionHandler: report })

it('reads a chosen file as text, and tells of one that cannot be read', async () => {
  const read = vi.fn()
  const host = draw('<input type="file" on-read-file="read($file)">', { read })
  const input = host.querySelector('input') as HTMLInputElement
  // A property of the element itself hides the browser's own file list; being configurable, it can
  // be replaced by the next choice.
  const choose = (...files: unknown[]) => {
    Object.defineProperty(input, 'files', { value: files, configurable: true })
    input.dispatchEvent(new Event('change'))
  }
  // An empty choice ends before a reader is made; the single call expected below shows it.
  choose()
  choose(new File(['Größe,1'], 'sizes.csv'))
  await until(() => expect(read.mock.calls).toEqual([['Größe,1']]))

  const failure = new Error('gone')
  // The directive sets its handlers before it starts to read, so the failure may come within the
  // call itself, and the report needs no waiting.
  vi.spyOn(FileReader.prototype, 'readAsText').mockImplementation(function (this: FileReader) {
    Object.defineProperty(this, 'error', { value: failure })
    this.onerror?.(new ProgressEvent('error') as never)
  })
  choose(new File([], 'lost.csv'))
  expect(report).toHaveBeenCalledExactlyOnceWith(failure, 'onReadFile failed to read the file')
})

it('gives a text as a file of the given name', async () => {
  let blob: Blob | undefined
  URL.createObjectURL = (given: Blob) => {
    blob = given
    return 'blob:made'
  }
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  get('$download').downloadAsTextFile('name\r\nAda', 'people.csv')
  // The contexts of the spy are the links on which click was called.
  const [link] = clicked.mock.contexts as HTMLAnchorElement[]
  expect([link?.href, link?.download]).toEqual(['blob:made', 'people.csv'])
  expect([blob?.type, await blob?.text()]).toEqual(['text/plain', 'name\r\nAda'])
})

const clickLink = () => {
  vi.spyOn(console, 'log').mockReturnValue()
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReset()
  return () =>
    (clicked.mock.contexts as HTMLAnchorElement[]).map((link) => link.getAttribute('href'))
}

it('leaves a file of its own server to the browser, under the name that it shall have', async () => {
  const fetched = vi.fn()
  vi.stubGlobal('fetch', fetched)
  const addresses = clickLink()
  // The name loses its slash first; then the query writes its spaces as "+" and its "&" as "%26".
  await get('$download').promptDownload('/storage?token=t', 'Roof/gutter & co.pdf')
  expect(addresses()).toEqual([
    `${location.origin}/storage?token=t&downloadas=Roofgutter+%26+co.pdf`,
  ])
  expect(fetched).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
})

it('fetches a file of another site once for several taps, and tells of a refusal', async () => {
  let give!: (answer: Response) => void
  const fetched = vi.fn(() => new Promise<Response>((resolve) => (give = resolve)))
  const opened = vi.fn()
  vi.stubGlobal('fetch', fetched)
  vi.stubGlobal('open', opened)
  URL.createObjectURL = () => 'blob:made'
  const addresses = clickLink()
  const tap = () => get('$download').promptDownload('https://files.test/key', 'Roof.dwg')
  // Both taps come before the answer, so the second gets the promise of the first.
  const taps = [tap(), tap()]
  give(new Response('content'))
  await Promise.all(taps)
  expect([fetched.mock.calls.length, addresses()]).toEqual([1, ['blob:made']])
  // The first download has left the map by now, so this tap fetches again. An answer of 403
  // rejects; only a fetch that fails altogether opens a window.
  const refused = tap()
  give(new Response(null, { status: 403 }))
  await expect(refused).rejects.toThrow('403')
  expect(opened).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
})

// Only the zip is clicked at its own address, with its body left unread; the other types are read
// and clicked as a blob, even a page that the browser could show.
it.each([
  ['application/octet-stream', 'blob:made'],
  ['text/html', 'blob:made'],
  ['application/zip', 'https://files.test/key'],
])('saves what another site has as %s in place of going there', async (type, address) => {
  const answer = new Response('content', { headers: { 'Content-Type': type } })
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer),
  )
  vi.spyOn(console, 'log').mockReturnValue()
  URL.createObjectURL = () => 'blob:made'
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockClear()
  await get('$download').promptDownload('https://files.test/key', 'HVAC/Roof.dwg')
  const [link] = clicked.mock.contexts as HTMLAnchorElement[]
  expect([link?.getAttribute('href'), link?.download]).toEqual([address, 'HVACRoof.dwg'])
  vi.unstubAllGlobals()
})
