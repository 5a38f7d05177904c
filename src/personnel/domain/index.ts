import angular from 'angular'
import { PersonDomainProvider } from './person'
import { TeamDomainProvider } from './team'
import { TeamRoleDomainProvider } from './team-role'
import { TeamTypeDomainProvider } from './team-type'

/** The people of an organization and their teams. */
export const peopleRecordsModule = angular
  .module('app.personnel.records', ['domain'])
  .provider('PersonDomain', PersonDomainProvider)
  .provider('TeamDomain', TeamDomainProvider)
  .provider('TeamRoleDomain', TeamRoleDomainProvider)
  .provider('TeamTypeDomain', TeamTypeDomainProvider).name
