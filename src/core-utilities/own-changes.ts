import { Subject } from 'rxjs'

/**
 * A value each time the server has taken what the member made or changed on this device. Whoever sends
 * records tells it here; what is on the screen looks at once, where others' changes are signalled later.
 * A status needs no such haste: the answer to its change tells it.
 */
export const ownChange$ = new Subject<void>()
