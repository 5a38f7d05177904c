/*
 * Draws the select for a member's role. `I18nComponent` supplies one translated label per role,
 * the view builds its options from them, and a choice goes to the owner through `onSelect`. The
 * shown role comes from `roleId` alone.
 */
import { DEFAULT_ROLES, type DefaultRole } from '~/auth/default-roles'
import {
  buildDefaultOptions,
  PopoverSelectComponent,
  SelectOption,
} from '~/core-components/choosing/popover-select'
import { I18nComponent } from '~/core-utilities/i18n'

interface RoleSelectProps<Param = unknown> {
  roleId?: string | null
  /**
   * Handed back unchanged as the first argument of `onSelect`, so one handler can serve many rows.
   */
  bindParam?: Param
  /** The field goes on showing its role: the owner says when that has changed. */
  onSelect?(bindParam: Param, roleId: DefaultRole): void
  isSaving?: boolean
  readOnly?: boolean
  className?: string
}

/**
 * A role outside the defaults leaves the field without a selection. Choosing the current role
 * again, or nothing, calls no handler.
 */
const RoleSelectView = ({
  roleId,
  bindParam,
  onSelect,
  isSaving = false,
  readOnly,
  className,
  ...labels
}: RoleSelectProps & Record<DefaultRole, string>) => {
  const roles = DEFAULT_ROLES.toList().map((id) => new SelectOption(id, id, labels[id]))
  return (
    <PopoverSelectComponent
      className={className}
      model={DEFAULT_ROLES.toList().find((id) => id === roleId)}
      options={buildDefaultOptions(
        roles,
        Object.fromEntries(roles.map((option) => [option.viewValue, option])),
      )}
      onSelect={(chosen) => chosen && chosen !== roleId && onSelect?.(bindParam, chosen)}
      isSaving={isSaving}
      readOnly={readOnly}
    />
  )
}

/**
 * Each `prop` must equal a role id, because the view looks its labels up by id.
 */
const TranslatedRoleSelect = I18nComponent(RoleSelectView, [
  { prop: 'owner', code: 'organizations.roles.owner.label' },
  { prop: 'admin', code: 'organizations.roles.admin.label' },
  { prop: 'power_user', code: 'organizations.roles.power_user.label' },
  { prop: 'user', code: 'organizations.roles.user.label' },
])

/** The role of a member, and the choice of another one. */
export const RoleSelect = (props: RoleSelectProps) => <TranslatedRoleSelect {...props} />
