import { Subject } from 'rxjs'

/** At each piece of an answer that arrives, of any call: the line is alive, and busy. */
export const answerPiece$ = new Subject<void>()

export function createWatchedRequest() {
  const xhr = new XMLHttpRequest()
  xhr.addEventListener('progress', () => answerPiece$.next())
  return xhr
}
