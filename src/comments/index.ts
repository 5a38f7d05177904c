import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { routerConfig } from './route-table'

const commentsModule = angular.module('app.comments', ['ui.router']).config(routerConfig).name

export const commentsFeature = defineFeature({ module: commentsModule })
