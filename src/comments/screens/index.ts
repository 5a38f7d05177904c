import angular from 'angular'

export const screens = angular.module('app.comments.screens', []).name
