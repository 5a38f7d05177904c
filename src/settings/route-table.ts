/*
 * Registers the settings page, the pending uploads and the file cache as screens, each with a
 * state name, an address, a title key and a controller. They share one dynamic import, so the code
 * of the screens is not loaded together with this table.
 */
import { settingsStates } from '~/app/navigation/state-names'
import { registerScreens } from '~/platform/pages/screens'

export const routerConfig = registerScreens(
  () => import('./screens'),
  {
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
  },
  {
    name: settingsStates.pendingUploads,
    url: '/settings/pending-uploads',
    title: 'app.settings.file.uploads.pending.header.label',
    views: {
      appContent: {
        template: ({ pendingUploadsPage }) => pendingUploadsPage,
        controller: 'PendingUploadsController',
        cache: false,
      },
    },
  },
  {
    name: settingsStates.fileCache,
    url: '/settings/file-cache',
    title: 'app.settings.file.uploads.cache.header.label',
    views: {
      appContent: {
        // Unlike the other two screens, this one does not set `cache` to false.
        template: ({ fileCachePage }) => fileCachePage,
        controller: 'FileCacheController',
      },
    },
  },
)
