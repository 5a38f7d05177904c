/*
 * Shows a list in which one asset at a time is picked, by an AngularJS template whose only state
 * is chosen.asset. A click stores the row's asset there, and each row compares itself with it to
 * set its class and icon.
 */
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Each repeated row has its own child scope. Writing to a property of the shared chosen object
 * reaches all rows, where a bare variable would be set on the clicked row's scope alone.
 */
const template = `
  <div class="list-framed">
    <button class="item item-icon-right double-line" ng-repeat="asset in assets"
      ng-class="{'item-selected': asset === chosen.asset, 'asset-in-project': asset.inProject}"
      ng-click="chosen.asset = asset">
      <span class="item-text">
        <b class="item-name title" ng-bind="asset.name"></b>
        <span class="item-line item-description" ng-bind="asset.place"></span>
      </span>
      <i class="icon list-select-icon" ng-class="asset === chosen.asset ? 'ion-android-done' : 'ion-android-add'"></i>
    </button>
  </div>`

const assets = [
  { name: 'Pump station 4', place: 'Quay road 12' },
  { name: 'Pump station 5', place: 'Quay road 40' },
  { name: 'Water tower', place: 'In this project already', inProject: true },
]

export const section: Section = {
  name: 'Picking from a list',
  group: 'Page templates',
  // The first choice has to be the very object from the list, since rows compare with ===.
  render: () => (
    <LegacyTemplate template={template} scope={{ assets, chosen: { asset: assets[0] } }} />
  ),
}
