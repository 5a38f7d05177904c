import angular from 'angular'

export const screens = angular.module('app.requirements.screens', []).name
