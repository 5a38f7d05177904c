/*
 * Supplies the page of a project's assets with the current level, the right to manage assets and
 * the way to where that is done. These are joined with the component's own props into one stream.
 */
import { combineLatest, map } from 'rxjs'
import { stateGoForward } from '~/app/navigation/router-actions'
import { projectStates } from '~/app/navigation/state-names'
import { projectPermissions$ } from '~/auth/permissions/component-permissions'
import type { PropStream } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'
import { type Level, watchLevel } from './current-level'

export interface ProjectAssetsSupply extends Level {
  canManageAssets: boolean
  onNavToManageAssets(): void
}

/** What the page of a project's assets shows beside their list. */
export const supplyProjectAssets =
  <Props extends object>(): PropStream<Props, Props & ProjectAssetsSupply> =>
  (state$, dispatch) => {
    // Stands outside the props stream, so its identity stays the same between emissions.
    const onNavToManageAssets = () =>
      void dispatch(stateGoForward({ state: projectStates.projectsManageAssets }))
    // A locked project asks for a permission of its own, so the right may change with the lock.
    const rights$ = projectPermissions$(({ projectIsLocked }) => ({
      canManageAssets: projectIsLocked ? 'project_assets_create_locked' : 'project_assets_create',
    }))
    // The level is spread after the props, so it wins where names are the same.
    return (props$) =>
      combineLatest([props$, watchLevel(state$, TaskType.PROJECT), rights$]).pipe(
        map(([props, level, { permissions }]) => ({
          ...props,
          ...level,
          canManageAssets: permissions.canManageAssets === true,
          onNavToManageAssets,
        })),
      )
  }
