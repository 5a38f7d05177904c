import { settingsStates } from '~/app/navigation/state-names'
import { registerStates } from '~/platform/pages/page-state'
import settingsPage from './screens/app-settings.html?raw'

export const routerConfig = registerStates({
  name: settingsStates.settings,
  url: '/settings',
  title: 'app.settings.header.label',
  views: {
    appContent: { template: settingsPage, controller: 'AppSettingsController', cache: false },
  },
})
