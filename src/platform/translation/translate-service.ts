import type angular from 'angular'
import { type Observable, ReplaySubject } from 'rxjs'
import type { Services } from '~/platform/services'
import { readMessageFile } from './message-file'
import type { MessageParams } from './message-format'

/**
 * Turns message keys into texts. A key without a text gives the key itself.
 *
 * `text` is for everything that shows plain text. The call itself and `instant` escape the values of
 * the parameters: they are for the few places that insert the result as markup.
 */
export interface TranslateService {
  (key: string, params?: MessageParams): angular.IPromise<string>
  instant(key: string, params?: MessageParams): string
  text(key: string, params?: MessageParams): string
  /** Emits once there are texts, and again when the start language's file has been laid over them. */
  loaded$: Observable<void>
  isReady(): boolean
  onReady(callback?: () => void): angular.IPromise<void>
  /** Fetches the built-in texts that the first page does without. Rejects when they cannot be had. */
  loadAll(): Promise<void>
  use(): string
  use(language: string): angular.IPromise<string>
}

export type Messages = Record<string, string>

declare module '~/platform/services' {
  interface Services {
    loadFurtherMessages: () => Promise<Messages>
    $translate: TranslateService
  }
}

/**
 * The library would wait for the file of the start language before it gives any text. Here the
 * built-in texts serve at once, and the file changes them if and when it arrives.
 */
export const extendTranslate =
  ($translateProvider: angular.translate.ITranslateProvider) =>
  (
    $delegate: angular.translate.ITranslateService,
    $rootScope: angular.IRootScopeService,
    loadFurtherMessages: Services['loadFurtherMessages'],
  ): TranslateService => {
    const loaded$ = new ReplaySubject<void>(1)
    $delegate.onReady(() => loaded$.next())

    const language = $delegate.preferredLanguage()
    let fromFile: Messages = {}
    const add = (messages: Messages) => {
      $translateProvider.translations(language, { ...messages, ...fromFile })
      $rootScope.$emit('$translateChangeSuccess', { language })
      loaded$.next()
    }
    readMessageFile(language).then(
      (messages) =>
        $rootScope.$applyAsync(() => {
          fromFile = messages
          add({})
        }),
      () => {
        // Offline, or no such file: the built-in texts stand.
      },
    )

    let hasAll = false
    const loadAll = async () => {
      if (hasAll) return
      add(await loadFurtherMessages())
      hasAll = true
    }

    const unescaped = null as unknown as string
    return Object.assign($delegate, {
      loaded$,
      loadAll,
      text: (key: string, params?: MessageParams) =>
        $delegate.instant(key, params, undefined, undefined, unescaped),
    })
  }
