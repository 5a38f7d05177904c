import type { ReactNode } from 'react'
import { Link, type LinkProps } from '~/core-components/buttons/link'
import type { RouterState } from '~/platform/router-store'
import { NavigationBar, NavigationBarHOC, navigationBarLinkProps } from './navigation-bar'

/** Leads to a page, or shows a part of this one: then its owner says which is shown. */
interface ViewTab extends Pick<LinkProps, 'to' | 'toParams' | 'onClick'> {
  label: ReactNode
  isActive?: boolean
}

interface ViewTabsProps {
  className?: string
  tabs: readonly ViewTab[]
}

/** The tabs of a page, given as records. */
export const ViewTabs = NavigationBarHOC(
  ({ className, tabs, navState }: ViewTabsProps & { navState: RouterState }) => (
    <NavigationBar className={className}>
      {tabs.map(({ label, isActive, ...link }, index) => (
        <Link
          // biome-ignore lint/suspicious/noArrayIndexKey: tabs keep their places
          key={index}
          {...navigationBarLinkProps}
          {...link}
          isActive={isActive}
          navState={navState}
        >
          {label}
        </Link>
      ))}
    </NavigationBar>
  ),
)
