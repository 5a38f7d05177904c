import { LANDING_VIEW } from '~/core-utilities/constants'

/**
 * The names of all route states. Everything that leads somewhere takes them from here; the last part
 * of a name may change, its first two are the area that the page belongs to.
 */

/** The frame around every screen of a signed-in member. */
export const APP_ROOT_STATE = 'app'

export const appStates = { appRoot: APP_ROOT_STATE } as const

export const userStates = {
  home: LANDING_VIEW,
  chat: 'app.user-conversations',
  feed: 'app.user-activity',
} as const

export const navStates = {
  orgsList: 'app.navigation-orgs-list',
  projectsList: 'app.navigation-projects-list',
  assetProjectsList: 'app.navigation-asset-projects-list',
  assetsList: 'app.navigation-assets-list',
} as const

export const personnelStates = {
  personnelHome: 'app.personnel-home',
  personnelDetail: 'app.personnel-detail',
  teamsDetail: 'app.teams-detail',
  teamTypesManage: 'app.team-types-manage',
  membersManage: 'app.members-manage',
} as const

export const formsStates = {
  forms: 'app.forms',
  formsCreate: 'app.forms-create',
  formsEditor: 'app.forms-editor',
} as const

export const calendarStates = { orgCalendar: 'app.org-calendar' } as const

export const settingsStates = {
  settings: 'app.settings',
  pendingUploads: 'app.pending-uploads',
  fileCache: 'app.file-cache',
} as const

export const commentsStates = { videoChat: 'video-chat' } as const

/** The pages of one task, and the list it is in. */
export interface RouterTaskStates {
  tasks: string
  requirements: string
  activityFeed: string
  timerLog?: string
}

export const projectTasksStates = {
  tasks: 'app.projects.tasks',
  requirements: 'app.projects.tasks-requirements',
  activityFeed: 'app.projects.tasks-activity-feed',
  timerLog: 'app.projects.tasks-timer-log',
} as const satisfies RouterTaskStates

/** The tasks of a project's template, from which assets get theirs. */
export const templateTasksStates = {
  tasks: 'app.projects.asset-tasks',
  requirements: 'app.projects.asset-tasks-requirements',
  activityFeed: 'app.projects.asset-tasks-activity-feed',
} as const satisfies RouterTaskStates

export const assetTasksStates = {
  tasks: 'app.assets.tasks',
  requirements: 'app.assets.tasks-requirements',
  activityFeed: 'app.assets.tasks-activity-feed',
  timerLog: 'app.assets.tasks-timer-log',
} as const satisfies RouterTaskStates

export const projectStates = {
  projectsRoot: 'app.projects',
  projectsAssetProjectsList: 'app.projects.asset-projects-list',
  projectsManageAssets: 'app.projects.manage-assets',
  tasks: projectTasksStates.tasks,
  activityFeed: 'app.projects.activity-feed',
  timerLog: 'app.projects.timer-log',
} as const

export const projectTemplateStates = { tasks: templateTasksStates.tasks } as const

export const assetsStates = {
  assetsRoot: 'app.assets',
  assetsHome: 'app.assets.home',
  assetsDataTagsTaggables: 'app.assets.data-tags-taggables',
  assetsDataTagsManage: 'app.assets.data-tags-manage',
} as const

export const assetProjectStates = {
  tasks: assetTasksStates.tasks,
  activityFeed: 'app.assets.activity-feed',
  timerLog: 'app.assets.timer-log',
} as const

export interface RouterRequirementStates {
  details: string
  activityFeed: string
}

export const projectFileRequirementStates = {
  details: 'app.projects.file-requirements-details',
  activityFeed: 'app.projects.file-requirements-activity',
} as const satisfies RouterRequirementStates

export const projectFormRequirementStates = {
  details: 'app.projects.form-requirements-details',
  activityFeed: 'app.projects.form-requirements-activity',
} as const satisfies RouterRequirementStates

export const assetFileRequirementStates = {
  details: 'app.assets.file-requirements-details',
  activityFeed: 'app.assets.file-requirements-activity',
} as const satisfies RouterRequirementStates

export const assetFormRequirementStates = {
  details: 'app.assets.form-requirements-details',
  activityFeed: 'app.assets.form-requirements-activity',
} as const satisfies RouterRequirementStates

/** The views in the frames of the two areas, which their pages fill. */
export const areaViews = { project: 'tab-projects-tasks', asset: 'tab-assets-tasks' } as const
