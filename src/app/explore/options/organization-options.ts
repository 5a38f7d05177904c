/*
 * Turns what a member can do with an organization into handlers, and offers them again as the
 * entries of a context menu. Handlers that navigate go through selectThenNav, which makes the
 * organization the current one first if selectFirst is set. Editing goes past that and opens a
 * modal with the record.
 */
import { selectedOrganization } from '~/app/model/actions'
import { stateGoEnter, stateGoForward } from '~/app/navigation/router-actions'
import {
  calendarStates,
  formsStates,
  navStates,
  personnelStates,
} from '~/app/navigation/state-names'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import type { OrgRecord } from '~/organizations/org-record'
import { updateOrgRequestModal } from '~/organizations/store/update-org'
import { buildSelectThenNav, buildShowOptions, type NavigationOptions } from './navigation-options'

/** The ways into an organization, and what else a member can do with it. */
export function buildOrganizationNavigationOptions(options: NavigationOptions) {
  // The record goes along with its id, since the caller already has it at hand.
  const selectThenNav = buildSelectThenNav(options, (organization: OrgRecord) =>
    selectedOrganization(organization.id, { organization }),
  )
  // The state is fixed when the handlers are built; the organization comes with the call.
  const enter = (state: string) => (organization: OrgRecord) =>
    selectThenNav(organization, stateGoEnter({ state }))

  const handlers = {
    selectThenNav,
    // Editing does not change the current organization, even from a list. The void drops the
    // result of dispatch, so callers get nothing back.
    onEditOrg: (model: OrgRecord) =>
      void options.dispatch(updateOrgRequestModal.actions.showModal({ model })),
    onNavToManageMembers: enter(personnelStates.membersManage),
    onNavToCalendar: enter(calendarStates.orgCalendar),
    onNavToPersonnel: enter(personnelStates.personnelHome),
    onNavToForms: enter(formsStates.forms),
    // This page is reached by going forward and not by entering, so the helper above does not fit.
    onNavToProjects: (organization: OrgRecord) =>
      selectThenNav(organization, stateGoForward({ state: navStates.projectsList })),
    onNavToAssets: enter(navStates.assetsList),
    onNavToManageAccess: enter(personnelStates.membersManage),
  }

  // Two entries lead to the page for managing members. The first is there only if the view
  // permission is exactly true, so missing permissions leave it out. The last is listed in any
  // case and carries the edit permission that it needs.
  const onItemShowOptions = buildShowOptions<OrgRecord>(
    options,
    ORGANIZATION_COLLECTION,
    ({ permissions }, entry) => [
      ...(permissions?.organization_access_view === true
        ? [entry('organizations.nav.members.manage.label', handlers.onNavToManageMembers)]
        : []),
      entry('mainmenu.organizations.calendar.label', handlers.onNavToCalendar),
      entry('mainmenu.personnel.home.label', handlers.onNavToPersonnel),
      entry('mainmenu.forms.label', handlers.onNavToForms),
      entry('organizations.home.projects.label', handlers.onNavToProjects),
      entry('organizations.home.assets.label', handlers.onNavToAssets),
      entry('organizations.nav.edit.label', handlers.onEditOrg, 'organization_data_edit'),
      entry(
        'personnel.home.context.members.manage.label',
        handlers.onNavToManageAccess,
        'organization_access_edit',
      ),
    ],
  )
  return { ...handlers, onItemShowOptions }
}
