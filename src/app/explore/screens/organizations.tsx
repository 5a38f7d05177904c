/*
 * Shows the organizations a member can work in, as the one choice page here that has no parent
 * record and no back button. The supply function takes the user's id from the state and adds
 * handlers to it, fuse passes these to the list container, and the view sets the rows in the
 * shared layout. Handlers come from the organization options with selectFirst on, because a row
 * here is not yet the current organization.
 */
import { distinctUntilChanged, map } from 'rxjs'
import { componentOptions, reduxList } from '~/app/explore/lists/organizations'
import { buildOrganizationNavigationOptions } from '~/app/explore/options/organization-options'
import { getUserId } from '~/auth/selectors'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { OrgList } from '~/organizations/components/org-list'
import type { OrgRecord } from '~/organizations/org-record'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import { AppNavigationLayout } from './app-navigation-layout'

const AppNavigationOrgsFilter = ReduxListFilterStreamedContainer(
  FilterInput,
  reduxList,
  componentOptions,
)

interface ScreenProps {
  /**
   * The id of the user, as the list hangs on the member and not on an organization.
   */
  parentId: string | null
  onClickItem(event: unknown, organization?: OrgRecord): void
  onItemShowOptions(event: unknown, organization?: OrgRecord): void
}

const AppNavigationOrgsView = ({
  parentId,
  list,
  mode,
  onLoadMore,
  ...handlers
}: ScreenProps & ListProps<OrgRecord>) => (
  <AppNavigationLayout
    headerLabelContent={<I18nMessage message="organizations.nav.banner.title" />}
    headerDescriptionContent={<I18nMessage message="organizations.nav.banner.description" />}
    filterComponent={<AppNavigationOrgsFilter parentId={parentId} />}
    mode={mode}
    onLoadMore={onLoadMore}
  >
    <OrgList {...handlers} list={list} mode={mode} />
  </AppNavigationLayout>
)

const supply: PropStream<object, ScreenProps> = (state$, dispatch) => {
  const { onItemShowOptions, onNavToProjects } = buildOrganizationNavigationOptions({
    dispatch,
    selectFirst: true,
  })
  const handlers = {
    onItemShowOptions,
    // A tap without a record does nothing; otherwise the organization is selected first and the
    // projects page opened after it.
    onClickItem: (_event: unknown, organization?: OrgRecord) =>
      organization && onNavToProjects(organization),
  }
  // The state emits on changes that have nothing to do with the user, so distinctUntilChanged
  // holds back new props until the id differs.
  return () =>
    state$.pipe(
      map(getUserId),
      distinctUntilChanged(),
      map((parentId) => ({ ...handlers, parentId })),
    )
}

/** The organizations of the member: choosing one leads to its projects. */
export const AppNavigationOrgs = fuse(supply)(
  ReduxListStreamedContainer(AppNavigationOrgsView, reduxList, componentOptions),
)
