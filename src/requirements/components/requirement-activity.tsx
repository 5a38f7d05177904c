import { combineLatest, map } from 'rxjs'
import { FeedList } from '~/activity-feed/components/feed-list'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { scrollPartsOf } from '~/core-components/page/frame'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import { buildPropsByCollection, getWayBack } from '~/requirements/store/requirement-props'
import { fuse } from '~/state/components/fuse'
import { RequirementNavigationBar } from './requirement-navigation-bar'

interface ActivityPage {
  /** Of the route; the requirement may still be on its way. */
  feedId: unknown
  collection: string
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  onGoBack(): void
}

const RequirementViewActivityView = ({
  feedId,
  collection,
  breadcrumbPath,
  onGoBack,
}: ActivityPage) => (
  <ProjectLayout
    className="RequirementViewActivity"
    title={<I18nMessage message="requirements.views.activity.title" />}
    breadcrumbPath={breadcrumbPath}
    showBackButton
    onGoBack={onGoBack}
    navBarContent={<RequirementNavigationBar collection={collection} />}
    useScroll={false}
  >
    <FeedList
      {...scrollPartsOf('ProjectLayout')}
      id={typeof feedId === 'string' ? feedId : null}
      collection={collection}
    />
  </ProjectLayout>
)

const buildActivityPage = (collection: string) =>
  fuse<object, ActivityPage>((state$, dispatch) => () => {
    const { taskStates, stateParams$, requirement$, breadcrumbPath$ } = buildPropsByCollection(
      collection,
      state$,
    )
    return combineLatest([stateParams$, requirement$, breadcrumbPath$]).pipe(
      map(([{ requirementId }, requirement, breadcrumbPath]) => ({
        feedId: requirementId,
        collection,
        breadcrumbPath,
        onGoBack: () => void dispatch(getWayBack(requirement, taskStates)),
      })),
    )
  })(RequirementViewActivityView)

// What has happened to one requirement.

export const ProjectFileRequirementViewActivity = buildActivityPage(FILE_REQUIREMENT_COLLECTION)
export const AssetFileRequirementViewActivity = buildActivityPage(ASSET_FILE_REQUIREMENT_COLLECTION)
export const ProjectFormRequirementViewActivity = buildActivityPage(FORM_REQUIREMENT_COLLECTION)
export const AssetFormRequirementViewActivity = buildActivityPage(ASSET_FORM_REQUIREMENT_COLLECTION)
