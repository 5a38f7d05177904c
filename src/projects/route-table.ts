import {
  areaViews,
  assetProjectStates,
  projectStates,
  projectTemplateStates,
} from '~/app/navigation/state-names'
import {
  assetProjectCtrlConfig,
  projectCtrlConfig,
  projectTemplateCtrlConfig,
  type TaskCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'

export { assetProjectCtrlConfig, projectCtrlConfig, projectTemplateCtrlConfig }

const load = () => import('./screens')

const className = 'ProjectLayout'
const withConfig = (config: TaskCtrlConfig) => ({ ctrlConfig: () => ({ ...config }) })

/** A list of tasks, which its controller supplies. */
const taskList = (component: string) => ({
  template: hostComponent(component, { props: 'tasksList.listProps', className }),
  controller: 'TasksListController',
  controllerAs: 'tasksList',
})
/** A page that takes all it shows from the store. */
const storePage = (component: string) => ({
  template: hostComponent(component, { className }),
  cache: false,
})

/** The area of the current project. */
export const routerConfig = registerScreens(
  load,
  {
    name: projectStates.projectsRoot,
    url: '/projects',
    abstract: true,
    views: {
      appContent: {
        template: `<page-outlet name="${areaViews.project}"></page-outlet>`,
        controller: 'ProjectController',
      },
    },
  },
  {
    name: projectStates.projectsAssetProjectsList,
    url: '/assets-list',
    title: 'projects.views.assets.title',
    views: {
      [areaViews.project]: {
        template: hostComponent('ProjectViewAssets', {
          props: 'assetProjectsList.listProps',
          className: 'full-height',
        }),
        controller: 'ProjectsAssetProjectsListController',
        controllerAs: 'assetProjectsList',
        cache: false,
      },
    },
  },
  {
    name: projectStates.projectsManageAssets,
    url: '/manage-assets',
    title: 'projects.assets.manage.header.label',
    views: {
      [areaViews.project]: {
        template: ({ manageAssetsPage }) => manageAssetsPage,
        controller: 'ProjectsManageAssetsController',
        controllerAs: 'manageAssets',
        cache: false,
      },
    },
  },
)

/** What a project does for the current asset, in the area of the asset. */
export const routerAssetProjectProvider = registerScreens(
  load,
  {
    name: assetProjectStates.tasks,
    url: '/tasks',
    title: 'projects.views.tasks.title',
    views: { [areaViews.asset]: taskList('AssetProjectViewTasks') },
    resolve: withConfig(assetProjectCtrlConfig),
  },
  {
    name: assetProjectStates.activityFeed,
    url: '/activity-feed',
    title: 'projects.views.activity.title',
    views: { [areaViews.asset]: storePage('AssetProjectViewActivity') },
  },
  {
    name: assetProjectStates.timerLog,
    url: '/timer-log',
    title: 'projects.views.timer.title',
    views: { [areaViews.asset]: storePage('AssetProjectViewTimerLog') },
  },
)

export const routerProjectProvider = registerScreens(
  load,
  {
    name: projectStates.tasks,
    url: '/tasks',
    title: 'projects.views.tasks.title',
    views: { [areaViews.project]: taskList('ProjectViewTasks') },
    resolve: withConfig(projectCtrlConfig),
  },
  {
    name: projectStates.activityFeed,
    url: '/activity-feed',
    title: 'projects.views.activity.title',
    views: { [areaViews.project]: storePage('ProjectViewActivity') },
  },
  {
    name: projectStates.timerLog,
    url: '/timer-log',
    title: 'projects.views.timer.title',
    views: { [areaViews.project]: storePage('ProjectViewTimerLog') },
  },
)

export const routerProjectTemplateProvider = registerScreens(load, {
  name: projectTemplateStates.tasks,
  url: '/asset-tasks',
  title: 'projects.views.template.title',
  views: { [areaViews.project]: { ...taskList('ProjectViewTemplate'), cache: false } },
  resolve: withConfig(projectTemplateCtrlConfig),
})
