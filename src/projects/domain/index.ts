/*
 * Registers the providers of both kinds of record with Angular, and exports the module's name for
 * others to depend on.
 */
import angular from 'angular'
import { AssetProjectDomainProvider } from './asset-project'
import { ProjectDomainProvider } from './project'

export const projectRecordsModule = angular
  .module('app.projects.records', ['domain'])
  .provider('ProjectDomain', ProjectDomainProvider)
  .provider('AssetProjectDomain', AssetProjectDomainProvider).name
