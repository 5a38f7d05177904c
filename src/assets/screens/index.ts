import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { AssetViewOverview } from '~/assets/components/asset-overview'
import { AssetController } from './asset-controller'
import { AssetHomeController } from './asset-home-controller'

export const screens = angular
  .module('app.assets.screens', [feedElementsModule])
  .value('AssetViewOverview', AssetViewOverview)
  .controller('AssetController', AssetController)
  .controller('AssetHomeController', AssetHomeController).name
