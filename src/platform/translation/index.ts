/*
 * Joins angular-translate to ICU message formatting, to the JSON files of texts and to the wider
 * `$translate` of this app. The library finds the text of a key and hands it to `interpolate`,
 * which treats the values as the strategy says and has formatMessage fill them in. The filter goes
 * through `text`, which the decorator adds, and so gets its values unescaped.
 */
import angular from 'angular'
import translateLibrary from 'angular-translate'
import { injectable } from '~/platform/services'
import { readMessageFile } from './message-file'
import { formatMessage, type MessageParams } from './message-format'
import { extendTranslate } from './translate-service'

export type { MessageParams } from './message-format'
export type { TranslateService } from './translate-service'

interface Sanitization {
  sanitize(params: object, mode: 'params', strategy?: string | null): MessageParams
}

const messageFormat = ($translateSanitization: Sanitization, $log: angular.ILogService) => {
  let language = 'en'
  return {
    getInterpolationIdentifier: () => 'message-format',
    setLocale(next: string) {
      language = next
    },
    /** The library also sends keys that have no text here, then without the last argument. */
    interpolate(text: string, params = {}, _context = '', strategy?: string | null, key?: string) {
      if (key === undefined) return text
      try {
        // Without a strategy the configured `escaped` applies; the null that `text` passes leaves
        // the values as they are.
        const values = $translateSanitization.sanitize(params, 'params', strategy)
        return formatMessage(text, values, language)
      } catch (err) {
        $log.error(`Message "${key}" cannot be formatted`, err)
        return text
      }
    },
  }
}
messageFormat.$inject = ['$translateSanitization', '$log']

/**
 * Wraps the native promise in one of `$q`, so that what follows a loaded file runs within a
 * digest.
 */
const messageFileLoader = injectable(
  ['$q'],
  ($q) =>
    ({ key }: { key: string }) =>
      $q.resolve(readMessageFile(key)),
)

/** Templates show what the filter gives as plain text. */
const translateFilter = injectable(['$translate'], ($translate) =>
  Object.assign((key: string, params?: MessageParams) => $translate.text(key, params), {
    $stateful: true,
  }),
)

const configure = (
  $provide: angular.auto.IProvideService,
  $translateProvider: angular.translate.ITranslateProvider,
) => {
  $translateProvider
    .useInterpolation('messageFormat')
    .useSanitizeValueStrategy('escaped')
    .useLoader('messageFileLoader')
  // The provider can be injected only while the module is configured, so it is handed on here for
  // adding texts at run time.
  $provide.decorator('$translate', [
    '$delegate',
    '$rootScope',
    'loadFurtherMessages',
    extendTranslate($translateProvider),
  ])
}
configure.$inject = ['$provide', '$translateProvider']

export const translationModule = angular
  .module('translation', [translateLibrary])
  .factory('messageFormat', messageFormat)
  .factory('messageFileLoader', messageFileLoader)
  .value('loadFurtherMessages', async () => ({}))
  .filter('translate', translateFilter)
  .config(configure).name
