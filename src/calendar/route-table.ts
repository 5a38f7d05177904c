/*
 * Registers the organization's calendar page at '/calendar'; the screens come by a dynamic import,
 * so their code need not load with the route.
 */
import { calendarStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'

export const routerConfig = registerScreens(() => import('./screens'), {
  name: calendarStates.orgCalendar,
  url: '/calendar',
  title: 'organizations.calendar.title',
  data: { about: 'organization' },
  views: { appContent: { template: hostComponent('OrgCalendarView') } },
})
