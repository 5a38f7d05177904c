/*
 * Shows a page header and tabs as they are used from an AngularJS template, with a button that
 * counts its clicks. The template, its scope and two modules go to LegacyTemplate. One of the
 * modules supplies the wrapper that puts a component inside WithStore.
 */
import angular from 'angular'
import type { ReactNode } from 'react'
import { pageElementsModule } from '~/core-components/page/frame'
import { componentBridgeModule } from '~/platform/component-bridge'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'
import { WithStore } from '../store'

/**
 * AngularJS loads required modules first, so this value wins over a componentWrapper registered by
 * the bridge module. The trailing .name makes the constant a string, which is enough for a module
 * list.
 */
const storeModule = angular
  .module('showcase.store', [componentBridgeModule])
  .value('componentWrapper', (component: ReactNode) => <WithStore>{component}</WithStore>).name

/**
 * view-title is an expression, hence the inner quotes around Members; without them it would be
 * looked up on the scope.
 */
const template = `
  <div class="Showcase__screen PageSpecimen"><div class="Page">
    <view-header view-title="'Members'" breadcrumb-path="path" show-back-button="true">
      <button type="button" class="button button-primary" ng-click="count = count + 1">
        <i class="icon ion-android-add"></i> Add
      </button>
      <button type="button" class="button button-icon button-clear icon ion-android-more-vertical"
        title="Options"></button>
    </view-header>
    <view-tabs tabs="tabs"></view-tabs>
    <main class="Page__scroll"><div class="Page__content Page__content_form">
      <p>{{count}} added</p>
    </div></main>
  </div></div>`

const scope = {
  count: 0,
  path: [{ id: 'o', label: 'Orlin Civil Works' }],
  tabs: [{ label: 'Members', isActive: true }, { label: 'Invites' }],
}

export const section: Section = {
  name: 'Page elements',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate template={template} modules={[pageElementsModule, storeModule]} scope={scope} />
  ),
}
