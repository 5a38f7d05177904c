/*
 * Dispatches `languageReady` once `$translate` is ready, through the run block of a small Angular
 * module. This covers the language at the start; later changes are reported by the epic.
 */
import type { IAngularStatic } from 'angular'
import { injectable } from '~/platform/services'
import { languageReady } from './actions'

const announceLanguage = injectable(['$translate', '$ngRedux'], async ($translate, $ngRedux) => {
  try {
    await $translate.onReady(() => {
      // Without an argument `use` does not switch the language but tells the current one.
      $ngRedux.dispatch(languageReady({ key: $translate.use() }))
    })
  } catch (error) {
    console.error('Failed to hook into $translate.onReady', error)
  }
})

/** Tells the store which language the texts are in. */
export const config = (angular: IAngularStatic) =>
  angular.module('angular-translate-redux', []).run(announceLanguage)
