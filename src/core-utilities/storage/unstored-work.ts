import { BehaviorSubject, distinctUntilChanged, map, type Observable } from 'rxjs'
import { isDeviceFull } from '~/core-utilities/failures'
import type { MessageKey } from '~/i18n/en'

const failures$ = new BehaviorSubject<Readonly<Record<string, MessageKey>>>({})

/** Why this device lacks some of the unsent work, which goes with the page then: a message key. */
export const unstoredReason$: Observable<MessageKey | undefined> = failures$.pipe(
  map((failures) => Object.values(failures)[0]),
  distinctUntilChanged(),
)

/** For whoever stores unsent work: the device has all of the part by now. */
export function noteStored(part: string) {
  const { [part]: ended, ...others } = failures$.value
  if (ended) failures$.next(others)
}

/** The device did not take the latest of the part. */
export function noteUnstored(part: string, error: unknown) {
  const reason = isDeviceFull(error) ? 'failure.device.full.message' : 'unsent.unstored.message'
  failures$.next({ ...failures$.value, [part]: reason })
}
