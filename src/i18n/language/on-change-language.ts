/*
 * Turns each request for a language into a call of `$translate.use` and reports the outcome as an
 * action. A newer request replaces one that is still under way, whose outcome is then dropped. A
 * rejected load becomes an error action inside the inner stream, so the outer one goes on.
 */
import { catchError, from, map, of, retry, switchMap, timer } from 'rxjs'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { changeLanguage, changeLanguageError, languageReady } from './actions'

export const onChangeLanguage = injectEpic(['$translate'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(changeLanguage),
    switchMap(({ payload }) =>
      from(dependencies.$translate.use(payload.key)).pipe(
        map(() => languageReady(payload)),
        catchError((err) => of(changeLanguageError({ key: payload.key, err }))),
      ),
    ),
    retry({
      // Reached by errors outside the inner `catchError`, such as `use` throwing at once. Without
      // it the epic would end and later changes would be ignored. There is no limit to the
      // retries.
      delay(error) {
        console.error('onChangeLanguage encountered an unexpected error', error)
        // The pause keeps an error that returns at once from causing a tight loop.
        return timer(100)
      },
    }),
  ),
)
