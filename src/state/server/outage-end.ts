import { Subject } from 'rxjs'

/** When a ping reaches the server after one that did not. */
export const outageEnd$ = new Subject<void>()
