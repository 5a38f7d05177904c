import type angular from 'angular'
import { merge, NEVER, Subject, switchMap, take, timer } from 'rxjs'
import { inView$ } from '~/core-utilities/page-life'

/** In ms: a phone that shows the app again, and has not answered by then, never will. */
const LONGEST_ANSWER = 10_000

const unanswered$ = inView$.pipe(
  switchMap((isInView) => (isInView ? timer(LONGEST_ANSWER) : NEVER)),
)

/**
 * For the camera, the recorder and the file chooser: a phone answers only whoever has asked last. So a further tap
 * gets the call that runs, until what it has opened says that it has closed.
 */
export function buildOpenOnce() {
  let running: angular.IPromise<unknown> | null = null
  return (open: (onClose: () => void) => angular.IPromise<unknown>) => {
    if (running) return running
    const closed$ = new Subject<void>()
    const onClose = () => closed$.next()
    const call = open(onClose)
    call.then(onClose, onClose)
    merge(closed$, unanswered$)
      .pipe(take(1))
      .subscribe(() => {
        running = null
      })
    running = call
    return call
  }
}
