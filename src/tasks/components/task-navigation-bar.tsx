/*
 * Builds the tabs of a task's page from a fixed table, looking up the route of each tab by the
 * kind of task. The access tab is no route but opens a dialog, whose handler is supplied by the
 * component fused around the view. The current route's parameters are passed on to every page.
 */
import type { RouterTaskStates } from '~/app/navigation/state-names'
import { TASK_STATES } from '~/app/navigation/task-states'
import { ManageAccessStreamedComponent } from '~/auth/access/manage-access-view'
import { NavigationBarHOC, ViewTabs } from '~/core-components/page/tabs'
import { I18nMessage } from '~/core-utilities/i18n'
import { getLinkId } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import type { RouterState } from '~/platform/router-store'
import { fuse } from '~/state/components/fuse'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'

interface TaskNavigationBarProps {
  taskType: TaskType
  /** The task of the page, for the dialog about its access. */
  target?: TaskRecord | null
  className?: string
}

type Tab = [text: MessageKey, page: keyof RouterTaskStates]

/**
 * The order here is the order on the screen, with access after them.
 */
const TABS: Tab[] = [
  ['tasks.views.requirements.title', 'requirements'],
  ['tasks.views.timer.title', 'timerLog'],
  ['tasks.views.activity.title', 'activityFeed'],
]

/** Who may see an asset's task from the template is decided there. */
const hasOwnAccess = ({ taskType, target }: TaskNavigationBarProps) =>
  taskType !== TaskType.ASSET || Boolean(target && !getLinkId(target, 'task'))

interface WithAccess extends TaskNavigationBarProps {
  onShowManageAccess(): void
}

const TaskNavigationBarView = ({
  navState,
  onShowManageAccess,
  className,
  ...shown
}: WithAccess & { navState: RouterState }) => {
  const states = TASK_STATES[shown.taskType]
  // A kind of task that has no route for a page simply lacks that tab.
  const pages = TABS.map(([text, page]) => ({
    label: <I18nMessage message={text} />,
    to: states[page],
    toParams: navState.currentParams,
  })).filter(({ to }) => to)
  const access = {
    label: <I18nMessage message="tasks.views.access.title" />,
    onClick: onShowManageAccess,
  }
  // For an asset's task the access tab needs a loaded target without a link to a template task, so
  // it is missing until the target is there. Other kinds show it at once, with or without a
  // target.
  return <ViewTabs className={className} tabs={hasOwnAccess(shown) ? [...pages, access] : pages} />
}

/** The tabs of one task; its id goes with the route from tab to tab. */
export const TaskNavigationBar = fuse<TaskNavigationBarProps, WithAccess>(
  ManageAccessStreamedComponent,
)(NavigationBarHOC<WithAccess>(TaskNavigationBarView))
