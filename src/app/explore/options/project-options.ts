/*
 * Builds the handlers for what a member can do with a project, and a context menu that offers the
 * same handlers. Going to tasks, template or assets can make the project the current one on the
 * way, depending on selectFirst; managing its members does not.
 */
import { selectedProject } from '~/app/model/actions'
import { stateGoEnter } from '~/app/navigation/router-actions'
import { projectStates, projectTemplateStates } from '~/app/navigation/state-names'
import { showManageAccess } from '~/auth/access/actions'
import { isCompletableLocked } from '~/projects/locks'
import { PROJECT_COLLECTION } from '~/projects/names'
import type { ProjectRecord } from '~/projects/project-record'
import { buildSelectThenNav, buildShowOptions, type NavigationOptions } from './navigation-options'

/** The ways into a project, and what else a member can do with it. */
export function buildProjectNavigationOptions(options: NavigationOptions) {
  // Selecting dispatches the id together with the record, before the navigation that follows.
  const selectThenNav = buildSelectThenNav(options, (project: ProjectRecord) =>
    selectedProject(project.id, { project }),
  )
  const enter = (state: string) => (project: ProjectRecord) =>
    selectThenNav(project, stateGoEnter({ state }))

  const handlers = {
    selectThenNav,
    onNavToTasks: enter(projectStates.tasks),
    onNavToTemplate: enter(projectTemplateStates.tasks),
    onNavToManageAssets: enter(projectStates.projectsManageAssets),
    // The project is named by id and collection in the action itself, so it need not be the
    // current one.
    onOpenManageMembers: ({ id }: ProjectRecord) =>
      void options.dispatch(showManageAccess({ target: { id, collection: PROJECT_COLLECTION } })),
  }

  // The lock is looked up each time the menu opens, from the record passed in. A project
  // 'in_progress' asks for 'project_assets_create', a 'complete' one for
  // 'project_assets_create_locked'; the entry is listed either way.
  const onItemShowOptions = buildShowOptions<ProjectRecord>(
    options,
    PROJECT_COLLECTION,
    (project, entry) => [
      entry('projects.tabs.tasks.list.title', handlers.onNavToTasks),
      entry('projects.tabs.tasks.template.title', handlers.onNavToTemplate),
      entry(
        'projects.assets.context.manage.label',
        handlers.onNavToManageAssets,
        isCompletableLocked(project) ? 'project_assets_create_locked' : 'project_assets_create',
      ),
      entry('access.manage.project.context.label', handlers.onOpenManageMembers),
    ],
  )
  return { ...handlers, onItemShowOptions }
}
