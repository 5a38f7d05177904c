import { defer, filter, merge, type Observable, Subject } from 'rxjs'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { EpicDependencies, EpicStore } from '~/state/epics/epic'

/**
 * Each of its values says that a list or record may have changed on the server. `onBegin` is called
 * when the watch has begun, or begun again: from then on no change is missed.
 */
export type SyncNotifier = (
  id: string,
  store: EpicStore,
  dependencies: EpicDependencies,
  onBegin: () => void,
) => Observable<unknown>

interface Watch {
  notify: (onBegin: () => void) => Observable<unknown>
  /** Whether there is something from the server that may be out of date. */
  isHeld: () => boolean
  throttle: number
}

/** Tells when to ask what has changed: when the watch of what is held begins, and at each change. */
export const watchServer = ({ notify, isHeld, throttle }: Watch) =>
  defer(() => {
    const begin$ = new Subject<void>()
    return merge(
      begin$.pipe(filter(isHeld)),
      notify(() => begin$.next()).pipe(throttleEnds(throttle)),
    )
  })
