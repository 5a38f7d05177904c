import angular from 'angular'
import { runInjector } from '~/core-utilities/injector'
import { PersonItem } from './components/person-item'
import { personItem } from './directives/person-item'

/** For the modules of all pages that show people: `<person-item>`, and what `PersonItem` looks up. */
export const peopleElementsModule = angular
  .module('app.personnel.elements', [])
  .run(runInjector(PersonItem))
  .directive('personItem', personItem).name
