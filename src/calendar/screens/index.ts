import angular from 'angular'

export const screens = angular.module('app.calendar.screens', []).name
