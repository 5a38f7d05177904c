import { Observable, Subject } from 'rxjs'

/** At each piece of an answer that arrives, of any call: the line is alive, and busy. */
export const answerPiece$ = new Subject<void>()

/** At each piece of a file that leaves for the page's own host: it says nothing of what arrives. */
export const sentPiece$ = new Subject<void>()

export function createWatchedRequest() {
  const xhr = new XMLHttpRequest()
  xhr.addEventListener('progress', () => answerPiece$.next())
  return xhr
}

/** At files of the page that the network has brought, and not the browser's own store. */
export const fileArrival$ = new Observable<void>((subscriber) => {
  const observer = new PerformanceObserver((files) => {
    const arrived = files.getEntries() as PerformanceResourceTiming[]
    if (arrived.some(({ transferSize }) => transferSize > 0)) subscriber.next()
  })
  observer.observe({ type: 'resource' })
  return () => observer.disconnect()
})
