/*
 * Registers the page on which members are managed. Its screens come through a dynamic import, so
 * they are loaded apart from this table.
 */
import { personnelStates } from '~/app/navigation/state-names'
import { registerScreens } from '~/platform/pages/screens'

export const routerConfig = registerScreens(() => import('./screens'), {
  name: personnelStates.membersManage,
  url: '/personnel/manage-members',
  title: 'invites.manage.header.label',
  data: { about: 'organization' },
  views: {
    appContent: {
      template: ({ membersManagePage }) => membersManagePage,
      controller: 'MembersManageController',
      controllerAs: 'membersMgmt',
      cache: false,
    },
  },
})
