import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { buildAreaController } from '~/app/model/area-controller'
import { createAssetModule } from '~/assets/screens/create-asset'
import { zipDownloadsModule } from '~/files/downloads'
import { componentDirective } from '~/platform/component-bridge'
import {
  AssetProjectViewActivity,
  ProjectViewActivity,
} from '~/projects/components/project-activity'
import { ProjectViewAssets } from '~/projects/components/project-assets'
import {
  AssetProjectViewTimerLog,
  ProjectViewTimerLog,
} from '~/projects/components/project-timer-log'
import { StatusChart } from '~/projects/components/status/status-chart'
import { RequirementStatusTable, TaskStatusTable } from '~/projects/components/status/status-table'
import { taskElementsModule } from '~/tasks/task-elements'
import { timerExportModule } from '~/timers/export'
import { buildAssetMapCluster } from './asset-map-cluster'
import { ProjectsAssetProjectsListController } from './asset-projects-controller'
import { buildAssetProjectsFilter } from './asset-projects-filter'
import { AssetChoiceList } from './manage-assets/asset-choice-list'
import { ProjectsManageAssetsController } from './manage-assets/manage-assets-controller'
import { buildManageAssetsFilter } from './manage-assets/manage-assets-filter'
import { ProjectViewManageAssetsHeader } from './manage-assets/manage-assets-header'
import { ProjectAssetsFilterService } from './manage-assets/project-assets-filter'
import { plansModule } from './plans'
import { buildProjectsFilter } from './projects-filter'

export { default as manageAssetsPage } from './manage-assets/manage-assets.html?raw'

export const screens = angular
  .module('app.projects.screens', [
    timerExportModule,
    feedElementsModule,
    taskElementsModule,
    createAssetModule,
    plansModule,
    zipDownloadsModule,
  ])
  .value('AssetProjectViewActivity', AssetProjectViewActivity)
  .value('AssetProjectViewTimerLog', AssetProjectViewTimerLog)
  .value('ProjectViewActivity', ProjectViewActivity)
  .value('ProjectViewAssets', ProjectViewAssets)
  .value('ProjectViewTimerLog', ProjectViewTimerLog)
  .controller('ProjectController', buildAreaController('project'))
  .controller('ProjectsAssetProjectsListController', ProjectsAssetProjectsListController)
  .controller('ProjectsManageAssetsController', ProjectsManageAssetsController)
  .constant('ProjectAssetsFilterService', ProjectAssetsFilterService)
  .factory('ProjectsManageAssetsFilterMixin', buildManageAssetsFilter)
  .factory('ProjectsAssetProjectsFilterMixin', buildAssetProjectsFilter)
  .factory('ProjectsFilterMixin', buildProjectsFilter)
  .factory('ProjectAssetMapClusterFactory', buildAssetMapCluster)
  .value('AssetChoiceList', AssetChoiceList)
  .value('StatusChartComponent', StatusChart)
  .directive('requirementStatusTable', componentDirective(RequirementStatusTable, ['metrics']))
  .directive('taskStatusTable', componentDirective(TaskStatusTable, ['metrics']))
  .directive(
    'projectViewManageAssetsHeader',
    componentDirective(ProjectViewManageAssetsHeader, [
      'showFilter',
      'hasChanges',
      'onGoBack',
      'onFilterChange',
      'onClickSave',
    ]),
  ).name
