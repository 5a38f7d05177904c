/*
 * Checks how uploads on their way to a requirement are merged with the queue, hidden once listed,
 * and offered as pictures. One test pushes queue states through a subject and moves the mocked
 * clock ahead, another draws a small component to run the hook, and the others call the functions
 * with stub queues.
 */
import { createElement } from 'react'
import { BehaviorSubject, of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { openPage } from '~/core-components/test-components'
import {
  PENDING,
  type PendingUploadRecord,
  type PendingUploadsResult,
  UPLOADED,
  UPLOADING,
  type UploadStatus,
} from '~/files/uploads/pending-upload'
import { findPictures, useUnlisted, watchPendingFiles } from './pending-files'

/**
 * The second to last part of the path is what `useUnlisted` compares with the ids of the list: key
 * 1 gives 'slot1'.
 */
const upload = (key: number, uploadStatus: UploadStatus): PendingUploadRecord =>
  ({ key, uploadStatus, path: `org/prj/tsk/req/slot${key}/asset${key}` }) as PendingUploadRecord

const queued = (...files: PendingUploadRecord[]): PendingUploadsResult => ({
  files,
  meta: { hasInProgress: files.length > 0, hasPending: false },
})

const { draw } = openPage()

it('keeps what was stored until the list must show it, and no upload that failed', async () => {
  const queue$ = new BehaviorSubject(queued(upload(1, UPLOADING), upload(2, UPLOADING)))
  let shown: PendingUploadsResult | undefined
  const watching = watchPendingFiles(of('req'), { getByKey$: () => queue$ }).subscribe((result) => {
    shown = result
  })
  const keys = () => shown?.files.map(({ key }) => key)
  expect(keys()).toEqual([1, 2])
  // Upload 1 is seen as UPLOADED while still queued. The next state lacks 1 and 2, and only 1 is
  // kept, since 2 was last seen UPLOADING.
  queue$.next(queued(upload(1, UPLOADED), upload(2, UPLOADING), upload(3, PENDING)))
  queue$.next(queued(upload(3, UPLOADING)))
  expect(keys()).toEqual([1, 3])
  queue$.next(queued())
  expect(shown).toMatchObject({ files: [{ key: 1 }], meta: { hasInProgress: false } })
  // As long as the longest wait, so upload 1 goes without any news from the queue.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(keys()).toEqual([])
  watching.unsubscribe()
})

const Unlisted = ({ listed }: { listed: { id: string }[] }) =>
  useUnlisted([upload(1, UPLOADED), upload(2, UPLOADED)], listed).map(({ key }) => key)

it('never shows again what was listed once', async () => {
  await draw(createElement(Unlisted, { listed: [] }))
  expect(document.body.textContent).toBe('12')
  await draw(createElement(Unlisted, { listed: [{ id: 'slot1' }] }))
  // The list is empty again, yet the component is still mounted and remembers 'slot1'.
  await draw(createElement(Unlisted, { listed: [] }))
  expect(document.body.textContent).toBe('2')
})

it('shows a page also while its requirement is not known', () => {
  const seen = vi.fn()
  // This stub returns no stream, so asking it without an id would fail the test.
  watchPendingFiles(of(undefined), { getByKey$: vi.fn() }).subscribe(seen)
  expect(seen).toHaveBeenCalledWith(queued())
})

it('offers only pictures to look at that the device can show already', () => {
  // 1 has data, 2 has neither data nor a uri, 3 is no picture and 4 has both, which leaves 1 and
  // 4.
  const files = [1, 2, 3, 4].map((key) => ({
    ...upload(key, PENDING),
    type: key === 3 ? 'application/pdf' : 'image/jpeg',
    fileUri: key === 4 ? 'file:///4.jpg' : undefined,
  }))
  const getFileUrlData = (key: number) => (key === 2 ? null : { url: `data:${key}` })
  expect(findPictures(files, { getFileUrlData }).map(({ url }) => url)).toEqual([
    'data:1',
    'data:4',
  ])
})
