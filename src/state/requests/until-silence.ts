import { firstValueFrom, from, type Observable, race, repeat, switchMap, tap, timer } from 'rxjs'
import { apiSilence$, USUAL_WAIT } from '~/core-utilities/api-answers'
import { lifeSign$ } from '~/state/server/life-sign'

/** Fails as soon as nothing at all is answered any more. */
const silence$: Observable<never> = timer(USUAL_WAIT).pipe(
  tap(() => apiSilence$.next()),
  switchMap(() => lifeSign$),
  repeat(),
)

/**
 * A line may be dead though the device has a network: then a call fails, and its member can go on. One that
 * takes the server long is waited for.
 */
export const untilSilence = <Answer>(answer$: Observable<Answer>): Observable<Answer> =>
  race(answer$, silence$)

/** For what has been asked for already, such as code. */
export const unlessSilent = <Answer>(answer: Promise<Answer>) =>
  firstValueFrom(untilSilence(from(answer)))
