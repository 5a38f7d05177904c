import angular from 'angular'
import { FormDomainProvider } from './form'
import { FormInstanceDomainProvider } from './form-instance'
import { FormResponseDomainProvider } from './form-response'

/** Forms, and what is answered to them. */
export const formRecordsModule = angular
  .module('app.forms.records', ['domain'])
  .provider('FormDomain', FormDomainProvider)
  .provider('FormInstanceDomain', FormInstanceDomainProvider)
  .provider('FormResponseDomain', FormResponseDomainProvider).name
