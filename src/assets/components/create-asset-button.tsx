/*
 * Couples a button to the permission that lets a member add assets and to the store action that
 * opens the dialog. Props and permissions are joined into one stream of view props, from which the
 * second function renders.
 */
import { combineLatest, map } from 'rxjs'
import { createAssetRequestModal } from '~/assets/store/asset-dialogs'
import { organizationPermissions$ } from '~/auth/permissions/component-permissions'
import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'

interface CreateAssetButtonProps {
  /**
   * True only when the permission is exactly true; an undecided one shows no button.
   */
  canCreate: boolean
  onClick(): void
}

/** Opens the dialog for a new asset of the current organization, for those who may create one. */
export const CreateAssetButton = fuse<object, CreateAssetButtonProps>((_state$, dispatch) => {
  // Stands outside the stream, so that each emission passes on the same function.
  const onClick = () => void dispatch(createAssetRequestModal.actions.showModal())
  return (props$) =>
    combineLatest([props$, organizationPermissions$({ canEdit: 'organization_assets_edit' })]).pipe(
      map(([, { permissions }]) => ({ canCreate: permissions.canEdit === true, onClick })),
    )
})(
  ({ canCreate, onClick }) =>
    canCreate && (
      <Button
        className="button"
        label={<I18nMessage message="assets.create.new.label" />}
        onClick={onClick}
      />
    ),
)
