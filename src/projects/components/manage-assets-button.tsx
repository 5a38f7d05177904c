/*
 * Shows a button that leads to the page where a project's assets are chosen, or nothing at all
 * without the right to do so. The right is watched as a stream and joined with the props, so the
 * button comes and goes as rights or the project's lock change.
 */
import { clsx } from 'clsx'
import { combineLatest, map } from 'rxjs'
import { stateGoForward } from '~/app/navigation/router-actions'
import { projectStates } from '~/app/navigation/state-names'
import { projectPermissions$ } from '~/auth/permissions/component-permissions'
import { Button } from '~/core-components/buttons/button'
import { whenLocked } from '~/core-components/overlays/context-menu'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'

interface WithClass {
  className?: string
}

interface ManageAssetsButtonProps extends WithClass {
  /**
   * Only a permission of exactly true counts, so an answer that is still open hides the button.
   */
  canManage: boolean
  onClick(): void
}

/** Leads to the choice of the current project's assets, for those who may change it. */
export const ManageAssetsButton = fuse<WithClass, ManageAssetsButtonProps>((_state$, dispatch) => {
  // Made once per component and not per emission, so the button keeps the same handler.
  const onClick = () => void dispatch(stateGoForward({ state: projectStates.projectsManageAssets }))
  const rights$ = projectPermissions$(({ projectIsLocked }) => ({
    canManage: whenLocked(Boolean(projectIsLocked), 'project_assets_create'),
  }))
  return (props$) =>
    combineLatest([props$, rights$]).pipe(
      map(([props, { permissions }]) => ({
        ...props,
        canManage: permissions.canManage === true,
        onClick,
      })),
    )
})(
  ({ className, canManage, onClick }) =>
    canManage && (
      <Button
        className={clsx('button', className)}
        label={<I18nMessage message="projects.home.context.assets.manage.label" />}
        onClick={onClick}
      />
    ),
)
