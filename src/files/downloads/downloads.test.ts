/*
 * Drives both download services through the real module, with the HTTP client, the panel, the
 * toasts and the job feed replaced. A test sets the server's answer, starts a download and then
 * settles it, which means running digests until the promise has an outcome. Jobs that are still in
 * the making are played through one shared subject that stands in for the database.
 */
import { of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import { API_BASE, provideApiToken } from '~/core-utilities/rest-access'
import { sendHttpRequest } from '~/platform/http-client'
import { TaskType } from '~/tasks/task-type'
import { zipDownloadsModule } from '.'

vi.mock('~/platform/http-client', () => ({ sendHttpRequest: vi.fn() }))
provideApiToken(() => 'token')

const send = vi.mocked(sendHttpRequest)
const promptDownload = vi.fn(async () => null)
const showI18nMessage = vi.fn()
/** As the panel does, it follows what it is given. */
const addNotification = vi.fn(({ promise }: { promise: PromiseLike<unknown> }) =>
  promise.then(null, () => {}),
)
/**
 * Each firebaseRef gives this same subject, so a test can push job states and see from "observed"
 * whether the service has begun to listen.
 */
const job$ = new Subject<{ val(): unknown }>()

const { get, scope } = startLegacy([zipDownloadsModule], {
  $ngRedux: { getState: () => ({}) } as never,
  $download: { promptDownload } as never,
  $toast: { showI18nMessage } as never,
  NotificationService: { addNotification, REMOVAL: { ALWAYS: 0 } } as never,
  FirebaseUtil: { firebaseRef: () => ({ observe: () => job$ }) } as never,
})
const service = get('FilesDownloadService')

beforeEach(() => {
  vi.clearAllMocks()
  // An open that returns null plays a browser that refuses the window, which sends the service to
  // its download prompt.
  vi.stubGlobal(
    'open',
    vi.fn(() => null),
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
})

const answer = (status: number, response: object | null = null) =>
  send.mockReturnValue(of({ status, response }) as never)
/**
 * Promises of $q call back only within a digest, so the scope is digested on every attempt. A
 * rejection without a reason is given a text, as it would otherwise look like a promise that is
 * still pending. A value of null counts as settled, but undefined does not.
 */
const settle = async (promise: PromiseLike<unknown>) => {
  const outcome = { value: undefined as unknown, error: undefined as unknown }
  promise.then(
    (value) => Object.assign(outcome, { value }),
    (error) => Object.assign(outcome, { error: error ?? 'no reason' }),
  )
  await until(() => {
    scope.$digest()
    expect(outcome.value !== undefined || outcome.error !== undefined).toBe(true)
  })
  return outcome
}
/**
 * The address of the first request, decoded so that the filter can be compared as plain JSON.
 */
const asked = () => decodeURIComponent(send.mock.calls[0]?.[0].url ?? '')

describe('a zip of files', () => {
  // A milestone of null has to stay in the filter as "milestone":null, because it selects the
  // tasks that have none. Requirements go without useTaskFolders.
  it.each<[string, () => PromiseLike<unknown>, string]>([
    [
      'a project',
      () => service.downloadProjectFiles('p', 'Mast', TaskType.PROJECT),
      '/projects/p/zip-files?&filterOptions={"isArchived":false,"useTaskFolders":true}',
    ],
    [
      'the tasks of an asset without a milestone',
      () => service.downloadMilestoneFiles('p', null, 'Misc', TaskType.ASSET),
      '/asset-projects/p/zip-files?&filterOptions={"isArchived":false,"useTaskFolders":true,"milestone":null}',
    ],
    [
      'a requirement',
      () => service.downloadRequirementFiles('r', 'Roof', TaskType.TEMPLATE),
      '/file-requirements/r/zip-files?&filterOptions={"isArchived":false}',
    ],
  ])('of %s is asked for', async (_of, download, url) => {
    answer(204)
    expect((await settle(download())).value).toBe('No files were found to download.')
    expect(asked()).toBe(API_BASE + url)
    expect(showI18nMessage).toHaveBeenCalledTimes(1)
  })

  const start = () => service.downloadTaskFiles('t', 'Paint', TaskType.PROJECT)

  it('is handed over by its address, or by its reference where no window opens', async () => {
    answer(200, { url: 'https://files/x', zipRef: 'r', filename: 'a.zip' })
    await settle(start())
    expect(promptDownload).toHaveBeenLastCalledWith('https://files/x', 'a.zip')
    // The slash, the ampersand, the space and the hash would break the query if they were not
    // encoded, so the name and the reference contain them on purpose.
    answer(200, { zipRef: 'r/1', filename: 'A&B #2.zip' })
    await settle(start())
    expect(promptDownload).toHaveBeenLastCalledWith(
      expect.stringContaining('/files/?ref=r%2F1&downloadas=A%26B+%232.zip'),
      'A&B #2.zip',
    )
    const beside = { opener: window }
    vi.mocked(open).mockReturnValue(beside as never)
    await settle(start())
    // The count stays at the two prompts from before, so the opened window has taken the place of
    // a third.
    expect(promptDownload).toHaveBeenCalledTimes(2)
    // What a member uploaded must not lead the app's own page elsewhere.
    expect(beside.opener).toBeNull()
  })

  it('tells how far it is, and comes once it can be read', async () => {
    answer(201, { zipKey: 'k', fileName: 'Paint.zip' })
    // The first check of the zip fails and the second succeeds, which proves that the download is
    // tried again before it is offered.
    const head = vi
      .fn()
      .mockRejectedValueOnce(new Error('not yet'))
      .mockResolvedValue({ ok: true, status: 200 })
    vi.stubGlobal('fetch', head)
    const done = settle(start())
    // The job is followed only after the answer has been handled. A state pushed into the subject
    // before that would be lost.
    await until(() => {
      scope.$digest()
      expect(job$.observed).toBe(true)
    })
    const reports: unknown[] = []
    const [{ promise }] = addNotification.mock.lastCall as [
      { promise: PromiseLike<void> & { then: (...given: unknown[]) => void } },
    ]
    // The third callback of a $q promise receives its progress reports.
    promise.then(null, null, (report: unknown) => reports.push(report))
    for (const state of [
      null,
      { _state: 'in_progress', progress: 55 },
      { _state: 'complete', getUrl: '/z' },
    ])
      job$.next({ val: () => state })
    await done
    // The null state is skipped, the running one reports its 55, and completion reports 100 by
    // itself.
    expect(reports).toEqual([55, 100])
    expect(promptDownload).toHaveBeenLastCalledWith('/z', 'Paint.zip')
  })

  it('that fails says so in its note', async () => {
    send.mockReturnValue(throwError(() => ({ status: 500 })))
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    expect((await settle(start())).error).toEqual({ status: 500 })
    // A status of 200 with neither an address nor a reference leaves nothing to hand over, so it
    // counts as a failure.
    answer(200, {})
    expect((await settle(start())).error).toBe('An error occurred')
    expect(addNotification).toHaveBeenCalledTimes(2)
    warn.mockRestore()
  })
})
