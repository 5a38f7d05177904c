import { Subject } from 'rxjs'

/** At each success of a call, whichever layer has sent it: the server can be reached. */
export const apiAnswer$ = new Subject<void>()
