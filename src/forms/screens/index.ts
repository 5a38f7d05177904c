import angular from 'angular'

export const screens = angular.module('app.forms.screens', []).name
