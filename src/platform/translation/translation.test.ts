/*
 * Runs the translation module in a real injector, with fetch, the log and the loader of further
 * texts replaced by mocks. start() builds a fresh injector, and settle() moves both native
 * promises and digests on. The app asks for the file of the start language as soon as `$translate`
 * is built, so a test that wants an answer other than the default has to set it before start().
 */
import angular from 'angular'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type TranslateService, translationModule } from '.'

const messages = {
  save: 'Save',
  delete: 'Delete<br/>{target}',
  count: '{count , plural, one{1 Item} other{# Items}} in {place}',
  broken: 'Hello {name',
}

const configure = ($translateProvider: angular.translate.ITranslateProvider) => {
  $translateProvider
    .translations('en', messages)
    .preferredLanguage('en')
    .fallbackLanguage('en')
    .useMissingTranslationHandler('keyItself')
}
configure.$inject = ['$translateProvider']

function start() {
  const app = angular
    .module('test', [translationModule])
    .factory('keyItself', () => (key: string) => key)
    .constant('$log', { error: logError })
    .value('loadFurtherMessages', loadFurtherMessages)
    .config(configure)
  // The `true` asks for strict injection: a function without its `$inject` list throws.
  const injector = angular.injector(['ng', app.name], true)
  const $rootScope = injector.get('$rootScope')
  $rootScope.$digest()
  return {
    $translate: injector.get<TranslateService>('$translate'),
    filter: injector.get('$filter')('translate'),
    /** Waits for the promises of both kinds. */
    settle: async () => {
      // A timer runs after the pending native promises; the digest then delivers what they left
      // for `$q` and `$applyAsync`.
      await new Promise((done) => setTimeout(done))
      $rootScope.$digest()
    },
  }
}

const logError = vi.fn()
const loadFurtherMessages = vi.fn(async () => ({ save: 'Save', more: 'More' }))
const answer = vi.fn<(url: string) => Promise<Response>>()

beforeEach(() => {
  // By default there is no file, so the built-in texts stand; this also replaces the answer that a
  // former test left.
  answer.mockImplementation(async () => new Response('Not found', { status: 404 }))
  vi.stubGlobal('fetch', answer)
})
afterEach(() => vi.unstubAllGlobals())

test('plain text shows values as they are, markup gets them escaped', async () => {
  const { $translate, filter, settle } = start()
  const params = { target: 'Smith & <b>Sons</b>' }
  expect($translate.text('delete', params)).toBe('Delete<br/>Smith & <b>Sons</b>')
  expect(filter('delete', params)).toBe('Delete<br/>Smith & <b>Sons</b>')

  // The `<br/>` belongs to the message and stays markup; just the value is escaped.
  const escaped = 'Delete<br/>Smith &amp; &lt;b&gt;Sons&lt;/b&gt;'
  expect($translate.instant('delete', params)).toBe(escaped)
  const promised = $translate('delete', params)
  await settle()
  expect(await promised).toBe(escaped)
})

test('a count chooses its plural form also where values are escaped; missing values are empty', () => {
  const { $translate } = start()
  expect($translate.instant('count', { count: 1, place: 'A' })).toBe('1 Item in A')
  // 1200 takes the `other` branch and `#` prints it with grouping, while null becomes empty text
  // and leaves the space after "in".
  expect($translate.text('count', Object.freeze({ count: 1200, place: null }))).toBe(
    '1,200 Items in ',
  )
})

test('a key without a text gives the key, a text that cannot be read gives the text', async () => {
  const { $translate, settle } = start()
  const promised = $translate('no.such.key')
  await settle()
  expect(await promised).toBe('no.such.key')
  expect($translate.text('no.such.key')).toBe('no.such.key')
  for (const _ of [1, 2]) expect($translate.text('broken', { name: 'Ann' })).toBe('Hello {name')
  // The first try throws and is logged; compile has by then stored a fallback that gives the text,
  // so the second try is quiet.
  expect(logError).toHaveBeenCalledOnce()
})

test('the built-in texts serve while the file is still on its way, then the file changes them', async () => {
  let arrive = (_response: Response) => {}
  answer.mockReturnValue(
    new Promise((resolve) => {
      arrive = resolve
    }),
  )
  const { $translate, settle } = start()
  expect(answer).toHaveBeenCalledWith('i18n/messages_en.json', expect.anything())
  expect($translate.isReady()).toBe(true)
  const shown: string[] = []
  $translate.loaded$.subscribe(() => shown.push($translate.text('save')))

  arrive(Response.json({ save: 'Keep' }))
  await settle()
  // The subject replays its last signal to the new subscriber, which reads `Save` at once; the
  // arrived file signals again.
  expect(shown).toEqual(['Save', 'Keep'])
  expect($translate.text('count', { count: 2, place: 'B' })).toBe('2 Items in B')
})

test('further texts come when they are asked for, and again where that failed, under those of the file', async () => {
  answer.mockResolvedValue(Response.json({ save: 'Keep' }))
  loadFurtherMessages.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const { $translate, settle } = start()
  await settle()
  await settle()
  expect($translate.text('more')).toBe('more')
  await expect($translate.loadAll()).rejects.toThrow('Failed to fetch')
  await $translate.loadAll()
  await $translate.loadAll()
  // The rejected call leaves `hasAll` false, so the second asks again; the third finds it true and
  // returns early.
  expect(loadFurtherMessages).toHaveBeenCalledTimes(2)
  // Both sources have `save`, and that of the file wins.
  expect([$translate.text('save'), $translate.text('more')]).toEqual(['Keep', 'More'])
})

test('a language comes from its file; without one the former language stays', async () => {
  const { $translate, settle } = start()
  const failed = $translate.use('fr').then(
    () => 'changed',
    () => 'failed',
  )
  await settle()
  await settle()
  expect(await failed).toBe('failed')
  expect($translate.use()).toBe('en')

  answer.mockResolvedValue(Response.json({ save: 'Sichern' }))
  $translate.use('de')
  await settle()
  await settle()
  expect($translate.text('save')).toBe('Sichern')
  // The file for `de` has no `count`, so the text comes from the fallback language.
  expect($translate.text('count', { count: 1, place: 'C' })).toBe('1 Item in C')
})
