import { BehaviorSubject, distinctUntilChanged, map, type Observable } from 'rxjs'
import { getRetryDelay, isDeviceFull } from '~/core-utilities/failures'
import type { MessageKey } from '~/i18n/en'

const failures$ = new BehaviorSubject<Readonly<Record<string, MessageKey>>>({})

/** Why this device lacks some of the unsent work, which goes with the page then: a message key. */
export const unstoredReason$: Observable<MessageKey | undefined> = failures$.pipe(
  map((failures) => Object.values(failures)[0]),
  distinctUntilChanged(),
)

interface Retries {
  count: number
  /** Of the next one, unless it is under way. */
  timer?: ReturnType<typeof setTimeout>
}

/** By part. */
const retries = new Map<string, Retries>()

/** For whoever stores unsent work: the device has all of the part by now. */
export function noteStored(part: string) {
  clearTimeout(retries.get(part)?.timer)
  retries.delete(part)
  const { [part]: ended, ...others } = failures$.value
  if (ended) failures$.next(others)
}

/** The device did not take the latest of the part. It is stored again after pauses that grow. */
export function noteUnstored(part: string, error: unknown, storeAgain: () => unknown) {
  const reason = isDeviceFull(error) ? 'failure.device.full.message' : 'unsent.unstored.message'
  failures$.next({ ...failures$.value, [part]: reason })
  const { count = 0, timer } = retries.get(part) ?? {}
  if (timer) return
  const next: Retries = { count: count + 1 }
  next.timer = setTimeout(() => {
    next.timer = undefined
    storeAgain()
  }, getRetryDelay(next.count))
  retries.set(part, next)
}
