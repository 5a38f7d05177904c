import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { routerConfig } from './route-table'

const userModule = angular.module('app.user', ['ui.router']).config(routerConfig).name

export const userFeature = defineFeature({ module: userModule })
