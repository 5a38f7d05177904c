import angular from 'angular'
import { componentDirective } from '~/platform/component-bridge'
import { defineFeature } from '~/state/feature'
import { PersonnelViewPersonDetailsHeader } from './components/view-headers'
import { peopleRecordsModule } from './domain'
import { routerConfig } from './route-table'
import { PersonnelDetailController } from './screens/person-details-controller'
import './screens/profile-cover.css'

const personnelModule = angular
  .module('app.personnel', [peopleRecordsModule, 'ui.router'])
  .config(routerConfig)
  .controller('PersonnelDetailController', PersonnelDetailController)
  .directive(
    'personnelViewPersonDetailsHeader',
    componentDirective(PersonnelViewPersonDetailsHeader, ['showEdit', 'onClickEdit']),
  ).name

export const personnelFeature = defineFeature({ module: personnelModule })
