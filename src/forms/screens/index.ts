import angular from 'angular'
import { buildFormUtils } from '~/forms/form-utils'

export const screens = angular
  .module('app.forms.screens', [])
  .factory('FormUtils', buildFormUtils).name
