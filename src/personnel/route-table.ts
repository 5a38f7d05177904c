import { resolveRecordInTime } from '~/app/navigation/record-resolves'
import { personnelStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { findPeople } from './store/selectors'

export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: personnelStates.personnelHome,
    url: '/personnel',
    title: 'personnel.home.header.label',
    data: { about: 'organization' },
    views: {
      appContent: {
        template: hostComponent('PersonnelViewOverview', { props: 'personnelHome.viewProps' }),
        controller: 'PersonnelHomeController',
        controllerAs: 'personnelHome',
      },
    },
  },
  {
    name: personnelStates.personnelDetail,
    url: '/personnel/personnel-detail/:personId',
    title: 'personnel.individuals.profile.header.label',
    views: {
      appContent: {
        template: ({ personDetailsPage }) => personDetailsPage,
        controller: 'PersonnelDetailController',
        controllerAs: 'personDetails',
        cache: false,
      },
    },
    resolve: { person: resolveRecordInTime('PersonDomain', 'personId', findPeople) },
  },
  {
    name: personnelStates.teamsDetail,
    url: '/personnel/teams-detail/:teamId',
    title: 'teams.details.header.label',
    views: {
      appContent: {
        template: ({ teamDetailsPage }) => teamDetailsPage,
        controller: 'TeamsDetailController',
        controllerAs: 'teamsDetail',
        cache: false,
      },
    },
    resolve: { team: resolveRecordInTime('TeamDomain', 'teamId', findPeople) },
  },
  {
    name: personnelStates.teamTypesManage,
    url: '/personnel/manage-team-types',
    title: 'teams.types.manage.header.label',
    data: { about: 'organization' },
    views: {
      appContent: {
        template: ({ teamTypesManagePage }) => teamTypesManagePage,
        controller: 'TeamTypesManageController',
        controllerAs: 'teamTypesMgmt',
        cache: false,
      },
    },
  },
)
