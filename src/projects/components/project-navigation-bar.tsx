import {
  assetProjectStates,
  assetsStates,
  projectStates,
  projectTemplateStates,
} from '~/app/navigation/state-names'
import { ManageAccessStreamedComponent } from '~/auth/access/manage-access-view'
import { ViewTabs } from '~/core-components/page/tabs'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { fuse } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'

interface ProjectNavigationBarProps {
  taskType: TaskType
  /** The project of the page, for the dialog about its access. */
  target?: object | null
}

interface Tab {
  text: MessageKey
  /** The tab without a page opens the dialog. */
  to?: string
}

const PROJECT_TABS: Tab[] = [
  { text: 'projects.views.tasks.title', to: projectStates.tasks },
  { text: 'projects.views.template.title', to: projectTemplateStates.tasks },
  { text: 'projects.views.activity.title', to: projectStates.activityFeed },
  { text: 'projects.views.assets.title', to: projectStates.projectsAssetProjectsList },
  { text: 'projects.views.access.title' },
]

const ASSET_PROJECT_TABS: Tab[] = [
  { text: 'asset.tabs.overview.title', to: assetsStates.assetsHome },
  { text: 'projects.views.tasks.title', to: assetProjectStates.tasks },
  { text: 'projects.views.activity.title', to: assetProjectStates.activityFeed },
]

/** The tabs of a project and its template, or of an asset within a project. */
export const ProjectNavigationBar = fuse<
  ProjectNavigationBarProps,
  ProjectNavigationBarProps & { onShowManageAccess(): void }
>(ManageAccessStreamedComponent)(({ taskType, onShowManageAccess }) => (
  <ViewTabs
    tabs={(taskType === TaskType.ASSET ? ASSET_PROJECT_TABS : PROJECT_TABS).map(({ text, to }) => ({
      label: <I18nMessage message={text} />,
      ...(to ? { to } : { onClick: onShowManageAccess }),
    }))}
  />
))
