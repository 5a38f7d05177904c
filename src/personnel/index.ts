import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { PersonDomainProvider } from './domain/person'

export const personnelModule = angular
  .module('app.personnel', ['domain'])
  .provider('PersonDomain', PersonDomainProvider).name

export const personnelFeature = defineFeature({ module: personnelModule })
