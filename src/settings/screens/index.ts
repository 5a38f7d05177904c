import angular from 'angular'
import { AppSettingsController } from './app-settings-controller'
import './app-settings.css'

export { default as settingsPage } from './app-settings.html?raw'

export const screens = angular
  .module('app.settings.screens', [])
  .controller('AppSettingsController', AppSettingsController).name
