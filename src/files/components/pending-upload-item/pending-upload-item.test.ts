/*
 * Draws the row of a waiting upload over a stubbed queue and checks its face, its reason for
 * waiting and its progress. The tests steer the row from two sides: `record`, which getFileData
 * reads anew on each call, and `attempt$`, which hands over the upload attempts. Both belong to
 * the whole module, so the value a test leaves in `record` is what the next one starts with.
 */
import { of, Subject } from 'rxjs'
import { expect, it } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import type { Transfer, TransferReport } from '~/files/gateway/transfer'
import { PENDING, type PendingUploadRecord, UPLOADING } from '~/files/uploads/pending-upload'
import type { Services } from '~/platform/services'
import { pendingUploadItemModule } from '.'

const LIMIT = 1_572_864

const picture = (size: number) => new File([new Uint8Array(size)], 'a.jpg', { type: 'image/jpeg' })
/**
 * The keys 0 to 2 are places in this list. The two pictures lie one byte apart: at LIMIT - 1 the
 * image shows, at LIMIT the face stays empty.
 */
const files = [picture(LIMIT - 1), picture(LIMIT), new File([''], 'notes', { type: 'text/plain' })]

function beginAttempt() {
  let reject!: (reason: string) => void
  // The executor runs at once, so `reject` is set before it is handed out.
  const promise = new Promise<never>((_resolve, fail) => {
    reject = fail
  })
  const report$ = new Subject<TransferReport>()
  const uploadProgress = Promise.resolve<Transfer['observable']>(report$)
  return {
    report$,
    reject,
    attempt: Object.assign(promise, { uploadComplete: promise, uploadProgress }),
  }
}

const attempt$ = new Subject<ReturnType<typeof beginAttempt>['attempt']>()
let record: Pick<PendingUploadRecord, 'uploadStatus' | 'refusal'> = { uploadStatus: PENDING }
const queue = {
  getFile: (key: number) => files[key],
  getFileData: () => record,
  getReadAsDataURL$: () => of({ url: 'data:image/png,' }),
  getUploadPromise$: () => attempt$,
} as unknown as Services['PersistentUploaderService']
const { draw, scope } = startLegacy([pendingUploadItemModule], { PersistentUploaderService: queue })

const model = { key: 0, type: 'image/jpeg', filename: 'Roof' }

it('a picture shows itself unless it is large, and another file its type', async () => {
  const page = draw('<pending-upload-item ng-repeat="model in uploads" model="model">', {
    uploads: files.map(({ type }, key) => ({ ...model, key, type })),
  })
  const faces = () =>
    [...page.querySelectorAll('.pending-upload-thumb-container')].map(
      (face) => face.querySelector('img')?.getAttribute('src') ?? face.textContent?.trim(),
    )
  await until(() => expect(faces()).toEqual(['data:image/png,', '', 'PLAIN']))
})

it('a row says that it waits, and why where it was refused', () => {
  const page = draw('<pending-upload-item model="model">', { model })
  const expectReason = (reason?: string) => {
    // `record` changes outside Angular, so the row shows it only after a digest.
    scope.$digest()
    expect(page.querySelector('.item-text .pending-status')?.textContent?.trim()).toBe(reason)
  }
  expectReason('Not sent yet')
  record = { uploadStatus: PENDING, refusal: 'failure.permission.message' }
  expectReason('You do not have permission to do this')
  record = { uploadStatus: UPLOADING }
  expectReason(undefined)
  record = { uploadStatus: PENDING }
})

it('an upload tells how far it is, that it failed, and of its next attempt', async () => {
  const page = draw('<pending-upload-item model="model" default-mode="gallery">', { model })
  const expectSeen = (state: string | null, text: string) =>
    until(() => {
      const status = page.querySelector('.item-uploading-container')
      expect(status?.matches('.has-error')).toBe(state === 'has-error')
      expect(status?.matches('.uploading-in-progress')).toBe(state === 'uploading-in-progress')
      expect(status?.querySelector('.item-uploading-text')?.textContent).toBe(text)
    })
  await expectSeen(null, '%')
  const first = beginAttempt()
  record = { uploadStatus: UPLOADING }
  attempt$.next(first.attempt)
  // A Subject keeps nothing for late subscribers, so the report waits until `report$` has been
  // handed over.
  await first.attempt.uploadProgress
  first.report$.next({ lengthComputable: true, loaded: 207, total: 500 })
  // 207 of 500 is 41.4 %, shown without its fraction.
  await expectSeen('uploading-in-progress', '41%')
  record = { uploadStatus: PENDING }
  first.reject('offline')
  // The failed row keeps the last percentage; only a new attempt clears it.
  await expectSeen('has-error', '41%')
  attempt$.next(beginAttempt().attempt)
  await expectSeen(null, '%')
})
