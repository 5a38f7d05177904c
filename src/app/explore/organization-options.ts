/*
 * Builds the handlers that open an organization's pages, and a context menu that offers the same
 * ways as entries. Both take one path: the organization is selected if the caller asked for that,
 * then a navigation action is sent, all through the caller's dispatch. The menu entries call the
 * same handlers that are returned, so a direct tap and a menu entry have the same effect. Which
 * entries are built depends on hasPage and on one permission read here; two others carry a
 * permission along for the menu to judge.
 */
import { selectedOrganization } from '~/app/model/actions'
import { hasPage } from '~/app/navigation/has-page'
import { stateGoEnter, stateGoForward } from '~/app/navigation/router-actions'
import {
  calendarStates,
  formsStates,
  navStates,
  personnelStates,
} from '~/app/navigation/state-names'
import {
  type PermissionEntry,
  showContextMenuByPermission,
} from '~/core-components/overlays/context-menu'
import { getId } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import type { OrgRecord } from '~/organizations/org-record'
import '~/organizations/components/update-org-dialog'
import { updateOrgRequestModal } from '~/organizations/store/update-org'
import type { ReduxAction } from '~/state/action'

interface NavigationOptions {
  dispatch(action: ReduxAction): unknown
  /** The organization is one of a list, and becomes the current one on the way. */
  selectFirst: boolean
}

/** The ways into an organization, and what else a member can do with it. */
export function buildOrganizationNavigationOptions({ dispatch, selectFirst }: NavigationOptions) {
  // The selection is dispatched before the navigation, so the new page is asked for when the
  // choice has already been sent. With selectFirst false only the navigation goes out, which
  // presumes that the organization is already the current one.
  const selectThenNav = (organization: OrgRecord, navAction: ReduxAction) => {
    if (selectFirst) dispatch(selectedOrganization(getId(organization)))
    dispatch(navAction)
  }
  const enter = (state: string) => (organization: OrgRecord) =>
    selectThenNav(organization, stateGoEnter({ state }))

  const handlers = {
    selectThenNav,
    onEditOrg: (model: OrgRecord) =>
      void dispatch(updateOrgRequestModal.actions.showModal({ model })),
    onNavToManageMembers: enter(personnelStates.membersManage),
    onNavToCalendar: enter(calendarStates.orgCalendar),
    onNavToPersonnel: enter(personnelStates.personnelHome),
    onNavToForms: enter(formsStates.forms),
    onNavToProjects: (organization: OrgRecord) =>
      selectThenNav(organization, stateGoForward({ state: navStates.projectsList })),
    onNavToAssets: enter(navStates.assetsList),
    onNavToManageAccess: enter(personnelStates.membersManage),
  }

  const buildEntries = (organization: OrgRecord) => {
    // Permission and target come together or not at all: without a permission the spread adds
    // nothing, and the entry holds just its action.
    const entry = (
      messageId: MessageKey,
      open: (organization: OrgRecord) => void,
      permission?: string,
    ): PermissionEntry => ({
      action: { messageId, action: () => open(organization) },
      ...(permission && {
        permission,
        target: { id: organization.id, collection: 'organizations' },
      }),
    })
    // Gives a list of one entry or none, so that a page hasPage denies leaves no gap when the
    // result is spread into the menu.
    const way = (page: string, ...given: Parameters<typeof entry>) =>
      hasPage(page) ? [entry(...given)] : []
    // Only a literal true counts, so an organization without a permissions object gets no view
    // entry. The later entry to the same page is still built for it, with organization_access_edit
    // attached.
    const canViewAccess = organization.permissions?.organization_access_view === true
    return [
      ...(canViewAccess
        ? way(
            personnelStates.membersManage,
            'organizations.nav.members.manage.label',
            handlers.onNavToManageMembers,
          )
        : []),
      ...way(
        calendarStates.orgCalendar,
        'mainmenu.organizations.calendar.label',
        handlers.onNavToCalendar,
      ),
      ...way(
        personnelStates.personnelHome,
        'mainmenu.personnel.home.label',
        handlers.onNavToPersonnel,
      ),
      ...way(formsStates.forms, 'mainmenu.forms.label', handlers.onNavToForms),
      ...way(navStates.projectsList, 'organizations.home.projects.label', handlers.onNavToProjects),
      ...way(navStates.assetsList, 'organizations.home.assets.label', handlers.onNavToAssets),
      entry('organizations.nav.edit.label', handlers.onEditOrg, 'organization_data_edit'),
      ...way(
        personnelStates.membersManage,
        'personnel.home.context.members.manage.label',
        handlers.onNavToManageAccess,
        'organization_access_edit',
      ),
    ]
  }

  return {
    ...handlers,
    // A call without an organization does nothing, as when the options button is pressed while
    // none is current.
    onItemShowOptions(_event: unknown, organization?: OrgRecord | null) {
      if (!organization) return
      dispatch(
        showContextMenuByPermission({
          titleMessageId: selectFirst
            ? 'default.navigation.context.title.label'
            : 'default.actions.context.title.label',
          titleMessageParams: { name: organization.name ?? '' },
          cancelMessageId: 'defaults.context.cancel.label',
          actions: buildEntries(organization),
        }),
      )
    },
  }
}
