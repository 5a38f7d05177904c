import { defer, distinctUntilChanged, interval, map, share, startWith } from 'rxjs'

/** When the present day began here. */
export const getToday = () => new Date().setHours(0, 0, 0, 0)

/** One clock for everybody. It is looked at again and again, since phones sleep and members travel. */
const minute$ = interval(60_000).pipe(share())

/** The beginning of the present day, and of each later one when it has come. */
export const today$ = defer(() =>
  minute$.pipe(startWith(null), map(getToday), distinctUntilChanged()),
)
