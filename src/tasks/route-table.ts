/*
 * Registers the screens of three kinds of task: those of an asset, of a project and of a project's
 * template. One function builds the list, requirements, activity and, where there is one, timer
 * log states from a description of each kind. It runs when the module is loaded, and its results
 * are passed to Angular as config functions.
 */
import { TASK_STATE_HELPER } from '~/app/navigation/record-resolves'
import {
  areaViews,
  assetFileRequirementStates,
  assetTasksStates,
  projectFileRequirementStates,
  projectTasksStates,
  type RouterTaskStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { findTask } from './store/items'

interface TaskPages {
  states: RouterTaskStates
  /** Of the list; a task's id follows it. */
  url: string
  /**
   * Name of the view that the pages fill; it also decides whether the list is about an asset
   * project or a project.
   */
  view: string
  /** The component of the list. */
  list: string
  listTitle: string
  /** The components of a task's pages begin with it. */
  component: string
  config: TaskCtrlConfig
  /**
   * Null where the kind has no such state, as for the template.
   */
  fileUploadState: string | null
  /** Of the page that shows the task's requirements. */
  title: string
  /** Of the list, and of that page. */
  cache: boolean
}

const className = 'ProjectLayout'

/** The list of a kind of tasks, and the pages of one of them. */
const registerTaskPages = (pages: TaskPages) => {
  const { states, url, view, list, listTitle, component, config, fileUploadState, title, cache } =
    pages
  // Tells which route parameter holds the record's id and which class it belongs to; the pages of
  // a single task share it.
  const data = { record: { param: 'taskId', className: config.modelDomain } } as const
  // For the pages without a controller of their own. The suffix completes the component's name:
  // 'AssetTaskView' and 'Activity' give 'AssetTaskViewActivity'. These views are not cached,
  // whatever the kind's cache setting says.
  const storePage = (name: string) => ({
    data,
    views: { [view]: { template: hostComponent(component + name, { className }), cache: false } },
    resolve: { ctrlConfig: () => config },
  })
  // The screens are imported by a function, so their code can load when it is needed. For '/tasks'
  // the requirements page gets '/tasks/:taskId/requirements'; its requirementType is not part of
  // that address and is null unless a transition passes it. The timer log state is left out
  // altogether when the kind has no name for it.
  return registerScreens(
    () => import('./screens'),
    {
      name: states.tasks,
      url,
      title: listTitle,
      data: { about: view === areaViews.asset ? 'assetProject' : 'project' },
      views: {
        [view]: {
          template: hostComponent(list, { props: 'tasksList.listProps', className }),
          controller: 'TasksListController',
          controllerAs: 'tasksList',
          cache,
        },
      },
      resolve: { ctrlConfig: () => config },
    },
    {
      name: states.requirements,
      url: `${url}/:taskId/requirements`,
      params: { requirementType: null },
      title,
      data,
      views: {
        [view]: {
          template: hostComponent(`${component}Requirements`, {
            props: 'taskDetails.viewProps',
            className,
          }),
          controller: 'TasksDetailsController',
          controllerAs: 'taskDetails',
          cache,
        },
      },
      resolve: {
        requirementType: TASK_STATE_HELPER.resolveRequirementType,
        task: TASK_STATE_HELPER.createResolveTask(
          config.modelDomain,
          config.taskListState,
          findTask(config.taskType),
        ),
        // A fresh object, so the upload state is added for this page alone and the shared
        // configuration stays as it is.
        ctrlConfig: () => ({ ...config, fileUploadState }),
      },
    },
    {
      name: states.activityFeed,
      url: `${url}/:taskId/activity-feed`,
      title: 'tasks.views.activity.title',
      ...storePage('Activity'),
    },
    ...(states.timerLog
      ? [
          {
            name: states.timerLog,
            url: `${url}/:taskId/timer-log`,
            title: 'tasks.views.timer.title',
            ...storePage('TimerLog'),
          },
        ]
      : []),
  )
}

/**
 * Has the same url as the project's list below, but fills the asset area's view under state names
 * of its own.
 */
export const routerAssetTasksProvider = registerTaskPages({
  states: assetTasksStates,
  url: '/tasks',
  view: areaViews.asset,
  list: 'AssetProjectViewTasks',
  listTitle: 'projects.views.tasks.title',
  component: 'AssetTaskView',
  config: assetTasksCtrlConfig,
  fileUploadState: assetFileRequirementStates.details,
  title: 'tasks.views.requirements.title',
  cache: true,
})

export const routerProjectsTasksProvider = registerTaskPages({
  states: projectTasksStates,
  url: '/tasks',
  view: areaViews.project,
  list: 'ProjectViewTasks',
  listTitle: 'projects.views.tasks.title',
  component: 'ProjectTaskView',
  config: projectTasksCtrlConfig,
  fileUploadState: projectFileRequirementStates.details,
  title: 'tasks.views.requirements.title',
  cache: true,
})

/**
 * Fills the same view as the project's own tasks, so it needs another url to be told apart.
 * Neither its list nor its requirements page is cached.
 */
export const routerTemplateTasksProvider = registerTaskPages({
  states: templateTasksStates,
  url: '/asset-tasks',
  view: areaViews.project,
  list: 'ProjectViewTemplate',
  listTitle: 'projects.views.template.title',
  component: 'TemplateTaskView',
  config: templateTasksCtrlConfig,
  fileUploadState: null,
  title: 'tasks.views.requirements.template.title',
  cache: false,
})
