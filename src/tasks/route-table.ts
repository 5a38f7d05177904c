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

interface TaskPages {
  states: RouterTaskStates
  /** Before the task's id. */
  url: string
  view: string
  /** The components of the pages begin with it. */
  component: string
  config: TaskCtrlConfig
  fileUploadState: string | null
  /** Of the page that shows the task's requirements. */
  title: string
  cache: boolean
}

const className = 'ProjectLayout'

/** The pages of one task of a kind. */
const registerTaskPages = (pages: TaskPages) => {
  const { states, url, view, component, config, fileUploadState, title, cache } = pages
  const storePage = (name: string) => ({
    views: { [view]: { template: hostComponent(component + name, { className }), cache: false } },
    resolve: { ctrlConfig: () => config },
  })
  return registerScreens(
    () => import('./screens'),
    {
      name: states.requirements,
      url: `${url}/:taskId/requirements`,
      params: { requirementType: null },
      title,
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
        task: TASK_STATE_HELPER.createResolveTask(config.modelDomain, config.taskListState),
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

export const routerAssetTasksProvider = registerTaskPages({
  states: assetTasksStates,
  url: '/tasks',
  view: areaViews.asset,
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
  component: 'ProjectTaskView',
  config: projectTasksCtrlConfig,
  fileUploadState: projectFileRequirementStates.details,
  title: 'tasks.views.requirements.title',
  cache: true,
})

export const routerTemplateTasksProvider = registerTaskPages({
  states: templateTasksStates,
  url: '/asset-tasks',
  view: areaViews.project,
  component: 'TemplateTaskView',
  config: templateTasksCtrlConfig,
  fileUploadState: null,
  title: 'tasks.views.requirements.template.title',
  cache: false,
})
