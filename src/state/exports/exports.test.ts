// The summer time of New York is what the dates are about.
process.env.TZ = 'America/New_York'

import { Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type HttpRequestConfig, type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { buildTestStore } from '~/state/epics/test-store'
import type { ExportState, Report, ReportRequest } from './export-state'
import { ReduxListExports } from './redux-list-exports'
import { showWallTimes } from './report-file'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)

interface Filter {
  status: { open: boolean; done: boolean }
}

const FILTER: Filter = { status: { open: true, done: true } }

/** An export of a list of pipes, with its files. */
const openExport = (getParams?: () => string) => {
  // One subject answers the requests of a test, so the test chooses the moment, even after the
  // dialog has closed.
  const answer$ = new Subject<HttpResponse>()
  http.mockReturnValue(answer$)
  const logger = { error: vi.fn() }
  const unit = new ReduxListExports<object, Filter, ReportRequest<Filter>>({
    baseApiUrl: 'B',
    getToken: () => 'token',
    prefix: '@@pipes',
    reportPath: 'pipes/_report',
    useAutoFilter: true,
    useFilterOptions: true,
    defaultFilterOptions: FILTER,
    getParams,
    // The reducer of the export is the whole store here, so the root state is the slice itself.
    getReportState: (state) => state as unknown as ExportState<object, Filter>,
    getFileName: () => 'pipes',
    buildRequest: ({ filter, filterOptions }) => ({ filterData: { filter, filterOptions } }),
    modifyResponse: showWallTimes(['Laid']),
    // With no defaults a reset would change the format only; these tests never press it.
    getDefaultFilterData: () => ({}),
    loadComponent: async () => () => null,
    logger: logger as never,
  })
  const files: { name: string; blob: Blob }[] = []
  const app = buildTestStore(unit.reducers.reducer, unit.epics.epics, {
    $download: { downloadBlob: (blob: Blob, name: string) => files.push({ name, blob }) },
    modalManager: { create: () => new Subject() },
  })
  const { showModal, hideModal, applyFilter, sendRequest } = unit.actions
  app.dispatch(showModal({ filter: 'roof & wall', filterOptions: FILTER } as object))
  return {
    ...app,
    files,
    close: () => app.dispatch(hideModal()),
    reopen: () => app.dispatch(showModal()),
    apply: (settings: Parameters<typeof applyFilter>[0]) => app.dispatch(applyFilter(settings)),
    send: () => {
      app.dispatch(sendRequest())
      // The request goes out inside the dispatch, so the last call of the mock is already the one
      // just caused.
      return http.mock.lastCall?.[0] as HttpRequestConfig
    },
    answer: (status: number, response: unknown) =>
      answer$.next({ status, response } as HttpResponse),
  }
}

/**
 * Reads the saved file back, so the tests judge the real workbook. `cellNF` keeps the number
 * formats, and `header: 1` gives each row as an array with the headers as row 0.
 */
const readBook = async ({ blob }: { blob: Blob }) => {
  const { read, utils } = await import('@e965/xlsx')
  const book = read(await blob.arrayBuffer(), { cellNF: true })
  const sheet = book.Sheets.report ?? {}
  return { names: book.SheetNames, sheet, rows: utils.sheet_to_json(sheet, { header: 1 }) }
}

beforeEach(() => {
  // The clock stands in winter while the dates under test lie in July, so a conversion that took
  // today's offset would be an hour out. Faked timers also let the closing delay pass without
  // waiting.
  vi.useFakeTimers({ now: new Date(2026, 0, 10) })
  http.mockReset()
})
afterEach(() => vi.useRealTimers())

/**
 * Saving is asynchronous even for a CSV, so its outcome is not there right after `answer`. This
 * runs what is due now and lets waiting promises go on, without moving the clock.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

describe('the request of a report', () => {
  // `encodeURIComponent` escapes the colons but leaves the single quotes as they are.
  const FORMAT = "dateFormat=yyyy-MM-dd'T'HH%3Amm%3AssZ"
  const ZONE = 'tz=America/New_York'

  it('names the filter that is set, the zone and the form of dates', () => {
    const { apply, send } = openExport()
    // The dialog opened with options equal to the defaults, so the URL carries no `filterOptions`
    // at all.
    expect(send().url).toBe(`B/pipes/_report?filter=roof%20%26%20wall&${ZONE}&${FORMAT}`)
    const filterOptions = { status: { open: true, done: false } }
    apply({ format: 'CSV', filter: '', filterOptions })
    const { url, headers, responseType } = send()
    // Only what differs from the defaults is sent: `open` is still true and drops out, `done`
    // became false and stays. The empty `filter` leaves no parameter either.
    const options = encodeURIComponent('{"status":{"done":false}}')
    expect(url).toBe(`B/pipes/_report?filterOptions=${options}&${ZONE}&${FORMAT}`)
    expect([headers, responseType]).toEqual([
      { Accept: 'text/csv', Authorization: 'Bearer token' },
      'blob',
    ])
  })

  it('leaves the form of dates to an export that has its own', () => {
    // The `$` at the end proves that the usual `dateFormat` was not added after the export's own.
    const { url } = openExport(() => 'dateTimeFormat=H').send()
    expect(url).toMatch(/wall&tz=America\/New_York&dateTimeFormat=H$/)
  })
})

describe('a report', () => {
  it('becomes a workbook with the dates of the wall clock and harmless formulas', async () => {
    const { answer, files, getState, send } = openExport()
    send()
    // The rows name their keys in another order than `headers`, and `Note` is missing there, so
    // the header row below tests both the order and the added column.
    const report: Report = {
      headers: ['Laid', 'Length'],
      list: [
        { Length: 2, Laid: '2024-07-01T14:00:00-0400', Note: '=1+1' },
        { Length: 3, Laid: '', Note: 'x' },
        { Length: 4, Laid: '2024-07-02' },
      ],
    }
    answer(200, report)
    await vi.waitFor(() => expect(files).toHaveLength(1))
    expect(files[0]?.name).toBe('pipes.xlsx')
    const { names, rows, sheet } = await readBook(files[0] as { blob: Blob })
    expect(names).toEqual(['report'])
    expect(rows[0]).toEqual(['Laid', 'Length', 'Note'])
    // An offset of -0400 is New York's summer time, so 14:00 must stay 14:00. Type `n` means a
    // true date cell, not a text.
    expect(sheet.A2).toMatchObject({ t: 'n', w: '7/1/2024 14:00:00' })
    // A day without a time is shown without an hour, and it must not slip to the day before.
    expect(sheet.A4).toMatchObject({ t: 'n', w: '7/2/2024' })
    // A text that begins with "=" stays a text cell; a property `f` would make it a formula.
    expect(sheet.C2).toMatchObject({ t: 's', v: '=1+1' })
    expect(sheet.C2).not.toHaveProperty('f')
    expect(getState()).toMatchObject({ isShowingModal: false, status: 'PENDING' })
  })

  it('cuts a text that is too long for a cell, and leaves no half sign', async () => {
    const { answer, files, send } = openExport()
    send()
    // A cell holds at most 32,767 UTF-16 units. After 32,766 letters one unit is left, but the
    // emoji needs two, so a plain cut would leave half of it; U+FFFD takes that place instead.
    const most = 'x'.repeat(32_766)
    answer(200, { headers: [], list: [{ note: `${most}👷 on the roof`, next: 'kept' }] })
    await vi.waitFor(() => expect(files).toHaveLength(1))
    const { rows } = await readBook(files[0] as { blob: Blob })
    expect(rows[1]).toEqual([`${most}\ufffd`, 'kept'])
  })

  it('is saved as the server made it where CSV was asked for', async () => {
    const { answer, apply, files, send } = openExport()
    apply({ format: 'CSV' })
    send()
    const blob = new Blob(['a,b'])
    answer(200, blob)
    await settle()
    expect(files).toEqual([{ name: 'pipes.csv', blob }])
  })

  it.each<[number, unknown]>([
    [204, null],
    [200, { headers: [], list: [] }],
  ])(
    'that is empty (%d) is told of for two seconds, unless its dialog is closed',
    async (status, response) => {
      // The first answer comes at 0 ms, and the dialog is closed and opened again at 1000. At 3000
      // the first delay of 2000 is long over, yet the new dialog must still be open. The second
      // answer then closes it after a full delay of its own.
      const { answer, close, files, getState, reopen, send } = openExport()
      send()
      answer(status, response)
      await settle()
      expect(getState().status).toBe('NO_RESULTS')
      await vi.advanceTimersByTimeAsync(1000)
      close()
      reopen()
      await vi.advanceTimersByTimeAsync(2000)
      expect(getState().isShowingModal).toBe(true)
      send()
      answer(status, response)
      await settle()
      await vi.advanceTimersByTimeAsync(2000)
      expect(getState().isShowingModal).toBe(false)
      expect(files).toEqual([])
    },
  )

  it('that was asked for by a closed dialog is nothing to the next one', async () => {
    const { answer, close, files, getState, reopen, send } = openExport()
    send()
    close()
    reopen()
    // The answer comes when a new dialog is open, which must neither change its status nor save a
    // file.
    answer(200, { headers: [], list: [{ a: 1 }] })
    await settle()
    expect([getState().status, files]).toEqual(['PENDING', []])
  })

  it('that fails, or can not be written, shows as failed', async () => {
    const { answer, getState, send } = openExport()
    send()
    // A BigInt can not be written to a cell, so the request succeeds and the making of the file
    // fails. The second round below fails in the request itself.
    answer(200, { headers: [], list: [{ a: 1n }] })
    await vi.waitFor(() => expect(getState().status).toBe('ERROR'))
    http.mockReturnValue(throwError(() => ({ status: 500 })))
    send()
    await settle()
    expect(getState().status).toBe('ERROR')
  })
})
