import angular from 'angular'
import { of } from 'rxjs'

/** This page has no routes; dialogs and filters only ask where they are. */
const routerModule = angular
  .module('ui.router', [])
  .value('$state', { current: { name: 'showcase' } })
  .value('$transitions', { onStart: () => () => {} }).name

/** Stands in for what the kit's legacy pieces find in the app. Name it last: it replaces services. */
export const legacyServicesModule = angular
  .module('showcase.services', [routerModule])
  .value('FirebaseUtil', { firebaseRef: () => ({ observe: () => of({ val: () => true }) }) }).name
