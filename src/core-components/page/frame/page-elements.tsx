import angular from 'angular'
import type { ReactNode } from 'react'
import { ViewTabs } from '~/core-components/page/tabs'
import { componentDirective } from '~/platform/component-bridge'
import { PageHeader, type PageHeaderProps } from './page-header'

interface LegacyHeaderProps extends Omit<PageHeaderProps, 'title'> {
  /** Not `title`: browsers show that as a hint. */
  viewTitle: string
  children?: ReactNode
}

const LegacyHeader = ({ viewTitle, children, ...header }: LegacyHeaderProps) => (
  <PageHeader title={viewTitle} headerRightContent={children} {...header} />
)

/**
 * The bars of a page for templates of the legacy layer:
 *
 *   <view-header view-title="::'members.title' | translate" breadcrumb-path="path"
 *     show-back-button="true" on-go-back="goBack">
 *     <button class="button button-primary" ng-click="add()">…</button>
 *   </view-header>
 *   <view-tabs tabs="tabs"></view-tabs>
 */
export const pageElementsModule = angular
  .module('app.core-components.page', [])
  .directive(
    'viewHeader',
    componentDirective(LegacyHeader, [
      'viewTitle',
      'breadcrumbPath',
      'enableMenuButton',
      'showBackButton',
      'onGoBack',
    ]),
  )
  .directive('viewTabs', componentDirective(ViewTabs, ['tabs'])).name
