/*
 * Gathers the dialog's controller, its directive and the modules they need into one AngularJS
 * module, and passes on the template as raw text.
 */
import angular from 'angular'
import { peopleElementsModule } from '~/personnel/people-elements'
import { manageAccess } from './manage-access-directive'
import { ManageAccessModalController } from './manage-access-modal-controller'
import { roleEditingModule } from './role-editing'
import './manage-access.css'

export { default as manageAccessModal } from './manage-access-modal.html?raw'

/**
 * Holds the module's name, by which other modules depend on it.
 */
export const screens = angular
  .module('app.components.access', [peopleElementsModule, roleEditingModule])
  .controller('ManageAccessModalController', ManageAccessModalController)
  .directive('manageAccess', manageAccess).name
