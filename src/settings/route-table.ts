import { settingsStates } from '~/app/navigation/state-names'
import { registerScreens } from '~/platform/pages/screens'

export const routerConfig = registerScreens(() => import('./screens'), {
  name: settingsStates.settings,
  url: '/settings',
  title: 'app.settings.header.label',
  views: {
    appContent: {
      template: ({ settingsPage }) => settingsPage,
      controller: 'AppSettingsController',
      cache: false,
    },
  },
})
