/*
 * Runs the download service against a fake phone, with a map of notes in place of the notification
 * service and a stubbed fetch as the network. The service answers with $q promises, so the tests
 * wait through a helper that keeps running digests. Notes, opened files and stored files are
 * shared by the tests and cleared after each, which lets every test count its notes from 0 and
 * expect "plan.pdf" to be free.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { type NewNote, type Note, NoteState, REMOVAL } from '~/app/notifications/note'
import { startLegacy } from '~/core-components/test-legacy'
import { platform } from '~/core-utilities/device-services'
import { FAKE_SHARED, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import type { Services } from '~/platform/services'
import { buildPhoneDownloadService } from '.'

/**
 * Within this module the constant hides the global URL class. The service lives in another module
 * and still gets the real one.
 */
const URL = 'https://storage.example.com/f1?signature=secret'
const FOLDER = `${FAKE_SHARED}Download/`

const phone = installFakePhone()
vi.spyOn(platform, 'isAndroid').mockReturnValue(true)

const notes = new Map<number, NewNote & { promise?: unknown }>()
/**
 * The merge is shallow: new actions replace the old ones as a whole, so the service has to pass
 * Retry along with Open.
 */
const change = (id: number, changes: object) => void notes.set(id, { ...notes.get(id), ...changes })
const NotificationService = {
  REMOVAL,
  // The id is the size before the note was added: 0, then 1, then 2. This holds because notes are
  // cleared together and not removed singly.
  addNotification: (note: NewNote) => {
    notes.set(notes.size, note)
    return notes.size - 1
  },
  notificationExists: (id: number) => notes.has(id),
  updateNotification: change,
  updateNotificationPromise: (id: number, promise: unknown) => change(id, { promise }),
} as unknown as Services['NotificationService']

const { get } = startLegacy([])
const downloads = buildPhoneDownloadService(get('$q'), NotificationService)

/** The legacy promises settle within a digest. */
async function settle<Value>(promise: PromiseLike<Value>) {
  // Awaiting alone would hang, since $q calls its callbacks only in a digest, and the file work
  // ends at an unknown moment between them.
  const digests = setInterval(() => get('$rootScope').$digest(), 5)
  try {
    return await promise
  } finally {
    clearInterval(digests)
  }
}
/**
 * Takes a function because the body of a Response can be read only once, so each fetch needs a new
 * one.
 */
const serve = (answer: () => Response) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer()),
  )
/**
 * Where the button is missing, this resolves without doing anything, so a test has to check the
 * effect of the press.
 */
const press = (note: Pick<Note, 'actions'> | undefined, state: NoteState) =>
  Promise.resolve<unknown>(note?.actions?.[state]?.handler?.())

afterEach(() => {
  notes.clear()
  phone.opened.length = 0
  // The address of the folder itself matches too and goes with its files. A Map allows deleting
  // while its keys are being walked.
  for (const address of phone.files.keys())
    if (address.startsWith(FOLDER)) phone.files.delete(address)
})

it('stores each file under a free name, two of one name at once too', async () => {
  serve(() => new Response('plan'))
  // All three start before any file is stored, so looking into the folder is not enough: the
  // reserved name is what sends the second "plan.pdf" on to "plan (1).pdf".
  await settle(
    Promise.all(
      ['plan.pdf', 'plan.pdf', 'HVAC/50% #2'].map((name) => downloads.promptDownload(URL, name)),
    ),
  )
  // The slash is dropped from the name, and the rest is encoded: "50% #2" becomes "50%25%20%232".
  // The folder is listed as an entry of its own.
  expect([...phone.files.keys()].filter((address) => address.startsWith(FOLDER)).sort()).toEqual([
    FOLDER,
    `${FOLDER}HVAC50%25%20%232`,
    `${FOLDER}plan%20(1).pdf`,
    `${FOLDER}plan.pdf`,
  ])
  const second = notes.get(1)
  expect(second?.completeName).toBe('Downloaded plan (1).pdf successfully')
  await press(second, NoteState.COMPLETE)
  expect(phone.opened).toEqual([
    { address: `${FOLDER}plan%20(1).pdf`, mimeType: 'application/pdf' },
  ])
  // The third name has no extension, hence no known type and no button to open it.
  expect(notes.get(2)?.actions).not.toHaveProperty(`${NoteState.COMPLETE}`)
})

it('opens a file by itself where that is asked for, and offers no button then', async () => {
  serve(() => new Response('plan'))
  await settle(downloads.promptDownload(URL, 'plan.pdf', { autoOpen: true }))
  expect(phone.opened).toHaveLength(1)
  expect(notes.get(0)?.toasts?.[NoteState.COMPLETE]).toBe(false)
  expect(notes.get(0)?.actions).not.toHaveProperty(`${NoteState.COMPLETE}`)
})

it('tells of a failed download without its secret, and tries it again', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  serve(() => new Response('', { status: 500 }))
  await expect(settle(downloads.promptDownload(URL, 'plan.pdf'))).rejects.toMatchObject({ code: 3 })
  expect(JSON.stringify(warn.mock.calls)).not.toContain('secret')
  serve(() => new Response('plan'))
  // The note's handler still holds the address and the name, so pressing Retry is enough to store
  // the file once the server answers.
  await settle(press(notes.get(0), NoteState.ERROR))
  expect(phone.files.has(`${FOLDER}plan.pdf`)).toBe(true)
})

it('stores what the page made itself', async () => {
  // The page fetches a data address by itself and writes the content, without the phone's transfer
  // service.
  const made = 'data:text/plain,name'
  await settle(downloads.promptDownload(made, 'people.csv'))
  expect(phone.files.get(`${FOLDER}people.csv`)?.size).toBeGreaterThan(0)
  await expect(settle(downloads.promptDownload('javascript:alert(1)', 'a'))).rejects.toThrow(
    'no file',
  )
})
