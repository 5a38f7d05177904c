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
import '~/organizations/components/update-org-dialog'
import { updateOrgRequestModal } from '~/organizations/store/update-org'
import { buildSelectThenNav, buildShowOptions, type NavigationOptions } from './navigation-options'

/** The ways into an organization, and what else a member can do with it. */
export function buildOrganizationNavigationOptions(options: NavigationOptions) {
  const selectThenNav = buildSelectThenNav(options, selectedOrganization)
  const enter = (state: string) => (organization: OrgRecord) =>
    selectThenNav(organization, stateGoEnter({ state }))

  const handlers = {
    selectThenNav,
    onEditOrg: (model: OrgRecord) =>
      void options.dispatch(updateOrgRequestModal.actions.showModal({ model })),
    onNavToManageMembers: enter(personnelStates.membersManage),
    onNavToCalendar: enter(calendarStates.orgCalendar),
    onNavToPersonnel: enter(personnelStates.personnelHome),
    onNavToForms: enter(formsStates.forms),
    onNavToProjects: (organization: OrgRecord) =>
      selectThenNav(organization, stateGoForward({ state: navStates.projectsList })),
    onNavToAssets: enter(navStates.assetsList),
    onNavToManageAccess: enter(personnelStates.membersManage),
  }

  const onItemShowOptions = buildShowOptions<OrgRecord>(
    options,
    ORGANIZATION_COLLECTION,
    ({ permissions }, { entry, way }) => [
      ...(permissions?.organization_access_view === true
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
    ],
  )
  return { ...handlers, onItemShowOptions }
}
