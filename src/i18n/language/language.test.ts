/*
 * Tests the epic that changes the language and the Angular module that announces the first one.
 * The epic gets a subject as its stream of actions and a fake `$translate`, and what it emits is
 * gathered in a list. The module runs in a real injector with mocked services.
 */
import angular from 'angular'
import { Subject } from 'rxjs'
import { expect, test, vi } from 'vitest'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { changeLanguage, changeLanguageError, config, languageReady, onChangeLanguage } from '.'

/**
 * A timeout fires after the promise callbacks that are already queued, so settled results have
 * reached the epic by then.
 */
const tick = () => new Promise((done) => setTimeout(done))

test('only the latest change of language is reported, with its outcome', async () => {
  const results: Record<string, Promise<string>> = {
    de: Promise.resolve('de'),
    fr: Promise.reject('no file'),
  }
  const action$ = new Subject<ReduxAction>()
  const actions: ReduxAction[] = []
  const $translate = { use: (key: string) => results[key] }
  onChangeLanguage(action$, {} as EpicStore, { $translate } as never).subscribe((action) =>
    actions.push(action),
  )

  // Both changes are sent before any promise callback can run. The second one unsubscribes from
  // the first, so the failure of "fr" goes unreported here.
  action$.next(changeLanguage({ key: 'fr' }))
  action$.next(changeLanguage({ key: 'de' }))
  await tick()
  // Now "fr" is the latest change, and the same rejected promise leads to an error action.
  action$.next(changeLanguage({ key: 'fr' }))
  await tick()
  expect(actions).toEqual([
    languageReady({ key: 'de' }),
    changeLanguageError({ key: 'fr', err: 'no file' }),
  ])
})

test('an unexpected error does not end the changing of languages', async () => {
  // Must come before the epic fails, so that its wait of 100 ms is made with the fake clock.
  vi.useFakeTimers()
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const action$ = new Subject<ReduxAction>()
  const actions: ReduxAction[] = []
  // Throws straight away instead of returning a rejected promise, so the error passes by the inner
  // `catchError` and reaches `retry`.
  const use = vi.fn().mockImplementationOnce(() => {
    throw new Error('broken')
  })
  use.mockResolvedValue('de')
  onChangeLanguage(action$, {} as EpicStore, { $translate: { use } } as never).subscribe((action) =>
    actions.push(action),
  )
  action$.next(changeLanguage({ key: 'de' }))
  // Ends the wait, after which the epic listens again. The subject does not replay, so the change
  // has to be sent anew.
  vi.advanceTimersByTime(100)
  action$.next(changeLanguage({ key: 'de' }))
  // `tick` needs the real clock; with the fake one its timeout would never fire.
  vi.useRealTimers()
  await tick()
  expect(actions).toEqual([languageReady({ key: 'de' })])
  expect(report).toHaveBeenCalledOnce()
  report.mockRestore()
})

test('the store learns which language the texts are in', () => {
  const dispatch = vi.fn()
  const onReady = async (callback: () => void) => callback()
  angular.module('translate-mocks', []).value('$ngRedux', { dispatch })
  angular.module('translate-mocks').value('$translate', { onReady, use: () => 'en' })
  // The injector runs the module's run block at once. The last argument demands strict injection,
  // so a function without named dependencies would fail here.
  angular.injector(['ng', 'translate-mocks', config(angular).name], true)
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(languageReady({ key: 'en' }))
})
