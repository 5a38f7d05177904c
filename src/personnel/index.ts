import angular from 'angular'
import { componentDirective } from '~/platform/component-bridge'
import { defineFeature } from '~/state/feature'
import './components/people-selector-modal'
import { PersonnelViewOverview } from './components/overview'
import { PersonnelViewPersonDetailsHeader } from './components/view-headers'
import { peopleRecordsModule } from './domain'
import { routerConfig } from './route-table'
import { PersonnelDetailController } from './screens/person-details-controller'
import { PersonnelHomeController } from './screens/personnel-home-controller'
import { buildSelectPeople } from './select-people'
import { deleteErrors, epics, personnel } from './store'
import './screens/profile-cover.css'

const personnelModule = angular
  .module('app.personnel', [peopleRecordsModule, 'ui.router'])
  .config(routerConfig)
  .constant('PersonnelViewOverview', PersonnelViewOverview)
  .factory('selectPeople', buildSelectPeople)
  .controller('PersonnelHomeController', PersonnelHomeController)
  .controller('PersonnelDetailController', PersonnelDetailController)
  .directive(
    'personnelViewPersonDetailsHeader',
    componentDirective(PersonnelViewPersonDetailsHeader, ['showEdit', 'onClickEdit']),
  ).name

export const personnelFeature = defineFeature({
  module: personnelModule,
  epics,
  reducers: { personnel },
  deleteErrors,
})
