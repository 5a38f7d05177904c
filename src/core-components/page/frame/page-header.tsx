import type { ReactNode } from 'react'
import {
  NavigationBreadcrumb,
  type NavigationBreadcrumbPath,
} from '~/core-components/page/breadcrumb'
import { ViewHeader, type ViewHeaderProps } from '~/core-components/page/view-header'
import { partsOf } from './parts'
import './page-header.css'

export interface PageHeaderProps extends Omit<ViewHeaderProps, 'children'> {
  block?: string
  title?: ReactNode
  /** The records above the page: null while they are not known yet, absent where there are none. */
  breadcrumbPath?: readonly NavigationBreadcrumbPath[] | null
  /** Shows here from 1000 px on; a page has it once more below, for narrower windows. */
  filterComponent?: ReactNode
  /** At the right: the main action, at most two icons, then one for more. */
  headerRightContent?: ReactNode
}

/** The header of every page: the ways to the menu and back, the path over the title, and the tools. */
export function PageHeader({
  block,
  title,
  breadcrumbPath,
  filterComponent,
  headerRightContent,
  ...viewHeader
}: PageHeaderProps) {
  const part = partsOf(block)
  return (
    <ViewHeader {...viewHeader}>
      <div className={part('header')}>
        <div className={part('headerLeft')}>
          {breadcrumbPath !== undefined && (
            <NavigationBreadcrumb className={part('breadcrumb')} path={breadcrumbPath} />
          )}
          <h1 className={part('title')}>{title}</h1>
        </div>
        {filterComponent && <div className={part('desktopFilter')}>{filterComponent}</div>}
        <div className={part('headerRight')}>{headerRightContent}</div>
      </div>
    </ViewHeader>
  )
}
