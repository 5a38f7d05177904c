import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { routerConfig } from './route-table'

const formsModule = angular.module('app.forms', ['ui.router']).config(routerConfig).name

export const formsFeature = defineFeature({ module: formsModule })
