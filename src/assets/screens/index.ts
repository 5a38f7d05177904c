/*
 * Collects the asset screens in one Angular module, together with the modules they depend on, and
 * passes on the markup of the home page. The module is exported by its name, which is what a
 * module that depends on it has to list.
 */
import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { buildAreaController } from '~/app/model/area-controller'
import { AssetViewOverview } from '~/assets/components/asset-overview'
import { runInjector } from '~/core-utilities/injector'
import { dataTagPanelModule } from '~/data-tags/panel'
import { LiveStatusChart } from '~/projects/components/status/live-status-chart'
import { timerExportModule } from '~/timers/export'
import { AssetEditor, injectAssetEditor } from './asset-editor'
import { AssetHomeController } from './asset-home-controller'
import { createAssetModule } from './create-asset'

import './asset-tags.css'

export { default as assetHomePage } from './asset-home.html?raw'

/**
 * The run blocks are executed once, when the injector has been created. `AssetEditorFactory` gives
 * the class itself, so whoever injects it constructs the editor on their own; the controllers are
 * found by the names given here.
 */
export const screens = angular
  .module('app.assets.screens', [
    timerExportModule,
    feedElementsModule,
    createAssetModule,
    dataTagPanelModule,
  ])
  .run(injectAssetEditor)
  .run(runInjector(LiveStatusChart))
  .factory('AssetEditorFactory', () => AssetEditor)
  .value('AssetViewOverview', AssetViewOverview)
  .controller('AssetController', buildAreaController('assetProject'))
  .controller('AssetHomeController', AssetHomeController).name
