import { resolveRecord } from '~/app/navigation/record-resolves'
import { personnelStates } from '~/app/navigation/state-names'
import { registerStates } from '~/platform/pages/page-state'
import personDetailsPage from './screens/person-details.html?raw'
import personnelHomePage from './screens/personnel-home.html?raw'

export const routerConfig = registerStates(
  {
    name: personnelStates.personnelHome,
    url: '/personnel',
    title: 'personnel.home.header.label',
    views: {
      appContent: {
        template: personnelHomePage,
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
        template: personDetailsPage,
        controller: 'PersonnelDetailController',
        controllerAs: 'personDetails',
        cache: false,
      },
    },
    resolve: { person: resolveRecord('PersonDomain', 'personId') },
  },
)
