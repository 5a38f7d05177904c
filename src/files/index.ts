import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { fileRecordsModule } from './domain'

const filesModule = angular.module('app.files', [fileRecordsModule]).name

export const filesFeature = defineFeature({ module: filesModule })
