import { BehaviorSubject, of } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  PENDING,
  type PendingUploadRecord,
  type PendingUploadsResult,
  UPLOADED,
  UPLOADING,
  type UploadStatus,
} from '~/files/uploads/pending-upload'
import { findPictures, watchPendingFiles, withoutListed } from './pending-files'

const upload = (key: number, uploadStatus: UploadStatus): PendingUploadRecord =>
  ({ key, uploadStatus, path: `org/prj/tsk/req/slot${key}/asset${key}` }) as PendingUploadRecord

const queued = (...files: PendingUploadRecord[]): PendingUploadsResult => ({
  files,
  meta: { hasInProgress: files.length > 0, hasPending: false },
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('keeps what was stored until the list must show it, and no upload that failed', async () => {
  const queue$ = new BehaviorSubject(queued(upload(1, UPLOADING), upload(2, UPLOADING)))
  let shown: PendingUploadsResult | undefined
  const watching = watchPendingFiles(of('req'), { getByKey$: () => queue$ }).subscribe((result) => {
    shown = result
  })
  const keys = () => shown?.files.map(({ key }) => key)
  expect(keys()).toEqual([1, 2])
  queue$.next(queued(upload(1, UPLOADED), upload(2, UPLOADING), upload(3, PENDING)))
  queue$.next(queued(upload(3, UPLOADING)))
  expect(keys()).toEqual([1, 3])
  queue$.next(queued())
  expect(shown).toMatchObject({ files: [{ key: 1 }], meta: { hasInProgress: false } })
  expect(withoutListed(shown?.files ?? [], [{ id: 'slot1' }])).toEqual([])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(keys()).toEqual([])
  watching.unsubscribe()
})

it('shows a page also while its requirement is not known', () => {
  const seen = vi.fn()
  watchPendingFiles(of(undefined), { getByKey$: vi.fn() }).subscribe(seen)
  expect(seen).toHaveBeenCalledWith(queued())
})

it('offers only pictures to look at that the device can show already', () => {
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
