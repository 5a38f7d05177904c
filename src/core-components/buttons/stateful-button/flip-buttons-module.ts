/*
 * Registers both flip buttons and their controllers in one AngularJS module and exports that
 * module's name for others to depend on.
 */
import angular from 'angular'
import { translationModule } from '~/platform/translation'
import { defineElements } from '~/platform/ui-kit'
import {
  ConfirmButtonController,
  confirmButton,
  StatefulButtonController,
  statefulButton,
} from './flip-button-elements'

defineElements.spinner()

/**
 * The translation module is needed because the buttons' template pipes its labels through
 * `translate`.
 */
export const transformingButtonsModule = angular
  .module('app.components.transforming-buttons', [translationModule])
  .controller('StatefulButtonController', StatefulButtonController as never)
  .controller('ConfirmButtonController', ConfirmButtonController as never)
  .directive('statefulButton', statefulButton)
  .directive('confirmButton', confirmButton).name
