/*
 * Describes the pages of requirements: a details page and an activity feed, for files and for
 * forms, in projects and in assets. Two builders turn a set of names into a pair of screens, and
 * the four exports call them with the names of one area. What they return is passed to Angular's
 * config. The screens' own code is imported through a shared loader.
 */
import { TASK_STATE_HELPER } from '~/app/navigation/record-resolves'
import {
  areaViews,
  assetFileRequirementStates,
  assetFormRequirementStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
  type RouterRequirementStates,
} from '~/app/navigation/state-names'
import {
  assetRequirementCtrlConfig,
  projectRequirementCtrlConfig,
  type TaskCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { findRequirement } from './store/selectors'

/**
 * Handed over uncalled, so importing the routes does not import the screens.
 */
const load = () => import('./screens')

/**
 * The props are an expression in text, read from the page's scope; without them the component is
 * hosted with none.
 */
const host = (component: string, props?: string) => ({
  template: hostComponent(component, { props, className: 'ProjectLayout' }),
  cache: false,
})

/**
 * What differs between areas; addresses and titles are set in the builders.
 */
interface RequirementPages {
  states: RouterRequirementStates
  view: string
  /** The components of its pages, by what they show. */
  details: string
  activityFeed: string
  domain: string
}

/**
 * Only file pages need this: their details page looks up the requirement by its task type and list
 * state.
 */
interface FileRequirementPages extends RequirementPages {
  config: TaskCtrlConfig
}

/**
 * The param must be spelled as in the addresses below, which carry :requirementId.
 */
const about = (className: string) => ({ record: { param: 'requirementId', className } }) as const

/**
 * The details page has a controller, and its alias must stay 'requirementDetails' because the
 * hosted component's props are read from 'requirementDetails.viewProps'. The activity page goes
 * without a controller and gets only the config.
 */
const registerFilePages = (pages: FileRequirementPages) => {
  const { states, view, details, activityFeed, domain, config } = pages
  // A function, as the router's resolves expect; both pages share it and so get the same config
  // object.
  const ctrlConfig = () => config
  return registerScreens(
    load,
    {
      name: states.details,
      url: '/tasks/requirements/:requirementId/files',
      title: 'requirements.views.files.title',
      data: about(domain),
      views: {
        [view]: {
          ...host(details, 'requirementDetails.viewProps'),
          controller: 'RequirementsFilesDetailsController',
          controllerAs: 'requirementDetails',
        },
      },
      resolve: {
        requirement: TASK_STATE_HELPER.createResolveRequirement(
          domain,
          config.taskListState,
          findRequirement(config.taskType),
        ),
        ctrlConfig,
      },
    },
    {
      name: states.activityFeed,
      url: '/tasks/requirements/:requirementId/files-activity-feed',
      title: 'requirements.views.activity.title',
      data: about(domain),
      views: { [view]: host(activityFeed) },
      resolve: { ctrlConfig },
    },
  )
}

/**
 * Simpler than the file pages: no controller, no resolves and no props, so the hosted components
 * get nothing from the route but its address and data. The addresses end in 'form' and
 * 'form-activity-feed', which keeps them apart from those for files.
 */
const registerFormPages = ({ states, view, details, activityFeed, domain }: RequirementPages) =>
  registerScreens(
    load,
    {
      name: states.details,
      url: '/tasks/requirements/:requirementId/form',
      title: 'requirements.views.form.title',
      data: about(domain),
      views: { [view]: host(details) },
    },
    {
      name: states.activityFeed,
      url: '/tasks/requirements/:requirementId/form-activity-feed',
      title: 'requirements.views.activity.title',
      data: about(domain),
      views: { [view]: host(activityFeed) },
    },
  )

/**
 * Each set must stay within one area: asset states, the asset view, an asset record class and the
 * asset config. A mixed set would look up the requirement with the wrong class or show it in the
 * other area's view.
 */
export const routerAssetFileRequirementsProvider = registerFilePages({
  states: assetFileRequirementStates,
  view: areaViews.asset,
  details: 'AssetRequirementViewFiles',
  activityFeed: 'AssetFileRequirementViewActivity',
  domain: 'AssetFileRequirementDomain',
  config: assetRequirementCtrlConfig,
})

/**
 * Has no config, since form pages resolve nothing.
 */
export const routerAssetFormRequirementsProvider = registerFormPages({
  states: assetFormRequirementStates,
  view: areaViews.asset,
  details: 'AssetRequirementViewForm',
  activityFeed: 'AssetFormRequirementViewActivity',
  domain: 'AssetFormRequirementDomain',
})

/**
 * The same relative addresses as for assets; the state names and the view tell the two areas
 * apart.
 */
export const routerProjectsFileRequirementsProvider = registerFilePages({
  states: projectFileRequirementStates,
  view: areaViews.project,
  details: 'ProjectRequirementViewFiles',
  activityFeed: 'ProjectFileRequirementViewActivity',
  domain: 'FileRequirementDomain',
  config: projectRequirementCtrlConfig,
})

/**
 * The domain is the registered name of the record class, here the one for a project's own task and
 * not for an asset's.
 */
export const routerProjectsFormRequirementsProvider = registerFormPages({
  states: projectFormRequirementStates,
  view: areaViews.project,
  details: 'ProjectRequirementViewForm',
  activityFeed: 'ProjectFormRequirementViewActivity',
  domain: 'FormRequirementDomain',
})
