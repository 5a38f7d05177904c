/*
 * Assembles the AngularJS module of the personnel screens and exports its name, for other modules
 * to list among their dependencies. Components go in as values, controllers under the strings by
 * which dialogs and templates look them up, and the view headers as directives made by
 * componentDirective. The page templates are exported beside it as raw HTML strings, and the style
 * sheet is imported for its effect alone.
 */
import angular from 'angular'
import { commentElementsModule } from '~/comments/elements'
import { PersonnelViewOverview } from '~/personnel/components/overview'
import { TeamMembers } from '~/personnel/components/team-members'
import { TeamPeople } from '~/personnel/components/team-people'
import {
  PersonnelViewPersonDetailsHeader,
  PersonnelViewTeamDetailsHeader,
  PersonnelViewTeamTypesHeader,
} from '~/personnel/components/view-headers'
import { peopleElementsModule } from '~/personnel/people-elements'
import { componentDirective } from '~/platform/component-bridge'
import { PersonnelCreateController } from './person-create-controller'
import { PersonnelDetailController } from './person-details-controller'
import { PersonnelHomeController } from './personnel-home-controller'
import { TeamsDetailController } from './team-details-controller'
import { TeamsEditDialogController } from './team-edit-controller'
import { TeamTypesCreateController } from './team-types-create-controller'
import { TeamTypesManageController } from './team-types-manage-controller'
import './profile-cover.css'

export { default as personDetailsPage } from './person-details.html?raw'
export { default as teamDetailsPage } from './team-details.html?raw'
export { default as teamTypesManagePage } from './team-types-manage.html?raw'

/**
 * The chain ends in `.name`, so this is a string and not the module object. The array given to
 * `module` makes AngularJS create the module; without it the call would look for an existing one
 * and throw. Directive names are matched in their dashed form, `personnelViewTeamTypesHeader` as
 * `personnel-view-team-types-header`, so renaming one means changing the templates that use it.
 */
export const screens = angular
  .module('app.personnel.screens', [commentElementsModule, peopleElementsModule])
  .value('PersonnelViewOverview', PersonnelViewOverview)
  .value('TeamMembers', TeamMembers)
  .value('TeamPeople', TeamPeople)
  .controller('PersonnelHomeController', PersonnelHomeController)
  .controller('PersonnelDetailController', PersonnelDetailController)
  .controller('PersonnelCreateController', PersonnelCreateController)
  .controller('TeamsDetailController', TeamsDetailController)
  .controller('TeamsEditDialogController', TeamsEditDialogController)
  .controller('TeamTypesManageController', TeamTypesManageController)
  .controller('TeamTypesCreateController', TeamTypesCreateController)
  .directive(
    'personnelViewPersonDetailsHeader',
    componentDirective(PersonnelViewPersonDetailsHeader, ['showEdit', 'onClickEdit']),
  )
  .directive(
    'personnelViewTeamDetailsHeader',
    componentDirective(PersonnelViewTeamDetailsHeader, [
      'showEdit',
      'onClickEdit',
      'onClickOptions',
    ]),
  )
  .directive(
    'personnelViewTeamTypesHeader',
    componentDirective(PersonnelViewTeamTypesHeader, ['onClickCreate']),
  ).name
