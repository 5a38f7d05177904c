import angular from 'angular'
import { PersonDomainProvider } from './domain/person'

export const personnelModule = angular
  .module('app.personnel', ['domain'])
  .provider('PersonDomain', PersonDomainProvider).name
