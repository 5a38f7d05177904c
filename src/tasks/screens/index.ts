import angular from 'angular'

export const screens = angular.module('app.tasks.screens', []).name
