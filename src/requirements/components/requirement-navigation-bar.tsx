/*
 * Shows the tabs for a requirement's details and its activity feed, with the routes looked up by
 * collection. The current route parameters from `navState` are handed to each tab, so that
 * changing tabs stays with the same requirement.
 */
import { NavigationBarHOC, ViewTabs } from '~/core-components/page/tabs'
import { I18nMessage } from '~/core-utilities/i18n'
import type { RouterState } from '~/platform/router-store'
import { isFormCollection } from '~/requirements/requirement-record'
import { getRouterState } from '~/requirements/store/requirement-props'

interface RequirementNavigationBarProps {
  collection: string
  className?: string
}

const RequirementNavigationBarView = ({
  collection,
  className,
  navState: { currentParams },
}: RequirementNavigationBarProps & { navState: RouterState }) => {
  // A collection without router state gives two undefined routes, and so no tabs.
  const { details, activityFeed } = getRouterState(collection) ?? {}
  const tabs = [
    {
      label: (
        <I18nMessage
          message={
            isFormCollection(collection)
              ? 'requirements.views.form.title'
              : 'requirements.views.files.title'
          }
        />
      ),
      to: details,
    },
    { label: <I18nMessage message="requirements.views.activity.title" />, to: activityFeed },
  ]
  // Tabs without a route are dropped first: a collection that has only `details` shows a single
  // tab.
  return (
    <ViewTabs
      className={className}
      tabs={tabs.filter(({ to }) => to).map((tab) => ({ ...tab, toParams: currentParams }))}
    />
  )
}

/** The tabs of one requirement; its id goes with the route from tab to tab. */
export const RequirementNavigationBar = NavigationBarHOC(RequirementNavigationBarView)
