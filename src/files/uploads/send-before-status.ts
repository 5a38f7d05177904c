import { filter, firstValueFrom, from, interval, map, race } from 'rxjs'
import { getRetryDelay } from '~/core-utilities/failures'
import type { MessageKey } from '~/i18n/en'
import { injectable, type Services } from '~/platform/services'
import { beforeStatus } from '~/tasks/before-status'
import { isPartOf, type PendingUploadRecord } from './pending-upload'
import { takeOverStatus } from './tied-statuses'

const REFUSED = { code: 'files.uploads.one.refused.message' } satisfies { code: MessageKey }

/** The status waits on the device, and is tried again like any other. */
const NO_LINE = { status: 0 }

/** In ms: how soon another choice of the member is heard of. */
const MOMENT = 1000

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/**
 * Once work is closed it takes no photos any more, so those that wait for it are sent first: all others wait for
 * their member. Tells whether any was sent.
 */
export async function sendFilesOf(
  work: string,
  queue: Services['PersistentUploaderService'],
  isWanted: () => boolean,
) {
  const isLeft$ = interval(MOMENT).pipe(filter(() => !isWanted()))
  /** Tells whether the status is still wanted once that has ended. */
  const goesOnAfter = (step: Promise<unknown>) =>
    firstValueFrom(race(from(step).pipe(map(isWanted)), isLeft$.pipe(map(isWanted))))
  await queue.whenTakenUp()
  const find = () => queue.getAll().filter(isPartOf(work))
  const isOpen = ({ refusal }: PendingUploadRecord) => !refusal
  // Where nothing can be sent, what was refused has no other chance to wait for.
  let left = queue.canSend() ? find() : find().filter(isOpen)
  const hasFiles = left.length > 0
  for (let tries = 1; left.length > 0; tries += 1) {
    if (!queue.canSend()) throw NO_LINE
    if (!(await goesOnAfter(Promise.all(left.map(({ key }) => queue.finish(key)))))) return true
    left = find().filter(isOpen)
    if (left.length > 0 && !(await goesOnAfter(pause(getRetryDelay(tries))))) return true
  }
  // What can't become part of the work must not keep the rest of it open.
  const refused = find()
  if (refused.some(({ modelId }) => modelId === work)) throw REFUSED
  return hasFiles
}

export const sendFilesBeforeStatus = injectable(['$injector'], ($injector) =>
  beforeStatus(async ({ id }, isWanted) => {
    const queue = $injector.get('PersistentUploaderService')
    await takeOverStatus(id, queue, $injector.get('$ngRedux'))
    return sendFilesOf(id, queue, isWanted)
  }),
)
