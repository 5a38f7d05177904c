import angular from 'angular'
import { popoverSelectModule } from '~/core-components/choosing/popover-select'
import { datesModule } from '~/core-components/entry/dates'
import { I18nComponent } from '~/core-utilities/i18n'
import { runInjector } from '~/core-utilities/injector'
import { english } from '~/i18n/en'
import { translationModule } from '~/platform/translation'

const configure = (
  $translateProvider: angular.translate.ITranslateProvider,
  $qProvider: angular.IQProvider,
) => {
  $translateProvider.translations('en', english).preferredLanguage('en')
  // What the user cancels is no error here either.
  $qProvider.errorOnUnhandledRejections(false)
}
configure.$inject = ['$translateProvider', '$qProvider']

/** What each injector of this page starts with: the texts. */
export const showcaseModule = angular
  .module('showcase', [translationModule])
  .config(configure)
  .run(runInjector(I18nComponent)).name

/** Gives the components of this page the services that the app's start-up gives them. */
export const startServices = () =>
  angular.injector(['ng', showcaseModule, datesModule, popoverSelectModule], true)
