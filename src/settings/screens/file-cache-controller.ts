/*
 * Shows the files kept on the device and clears them on request, all through members put on the
 * scope for the template. The list is bound by the file service itself, so clearing only asks for
 * a digest afterwards, whether or not it succeeded.
 */
import type angular from 'angular'
import { stateGoBack } from '~/app/navigation/router-actions'
import { settingsStates } from '~/app/navigation/state-names'
import { buildLogger } from '~/core-utilities/logging/logger'
import { digestSoon } from '~/domain/realtime/digest-soon'
import type { Services } from '~/platform/services'
import { offerMore } from './show-more'

const logger = buildLogger('settings')

export class FileCacheController {
  static readonly $inject = ['$scope', '$ngRedux', 'DeviceServices', 'LocalFileDataService']

  constructor(
    $scope: angular.IScope,
    store: Services['$ngRedux'],
    DeviceServices: Services['DeviceServices'],
    files: Services['LocalFileDataService'],
  ) {
    const goBack = () => store.dispatch(stateGoBack({ state: settingsStates.settings }))
    const clearCache = () =>
      files
        .deleteExpiredFiles({ strategy: files.DELETION_STRATEGY.ALL })
        // What could not be deleted stays in the list.
        .catch((err) => logger.warn({ err }, 'Not all files could be deleted'))
        .finally(() => digestSoon($scope))
    offerMore($scope)
    // `search` is an object so that a child scope writing `search.filename` changes this one
    // instead of shadowing it.
    Object.assign($scope, { clearCache, goBack, search: { filename: '' } })
    // Outside the web view no `files` are put on the scope.
    if (DeviceServices.isWebView()) files.bindToScope($scope, 'files')
  }
}
