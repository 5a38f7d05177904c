/*
 * Draws the page of an organization's people and teams, with a search box, an options button and a
 * list in columns. `supply` adds the organization's id and its breadcrumb to the caller's props,
 * the list container joins rows and mode to them, and the view lays it all out. Search box and
 * list are bound to the same `reduxList`, and both get the same `parentId`.
 */
import type { MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import { buildOrganizationLink$ } from '~/app/navigation/breadcrumb-links'
import { IconButton } from '~/core-components/buttons/button'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { Page } from '~/core-components/page/frame'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nComponent } from '~/core-utilities/i18n'
import type { PeopleRow } from '~/personnel/people-order'
import { componentOptions, reduxList } from '~/personnel/store/people-list'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { PeopleHandler } from './people-item'
import { PeopleList } from './people-list'

interface OverviewProps {
  onClickOptions?(event: MouseEvent): unknown
  onClickItem?: PeopleHandler
  onItemContextMenu?: PeopleHandler
}

/**
 * The caller gives only the handlers; these two fields come from the state through `supply`.
 */
interface OverviewSupply extends OverviewProps {
  parentId?: string | null
  breadcrumbPath: NavigationBreadcrumbPath[]
}

/**
 * Shares `reduxList` and `componentOptions` with the list container at the end of the file. That
 * pair links the box to the rows, since no filter text passes through the props here.
 */
const PersonnelViewOverviewFilter = ReduxListFilterStreamedContainer(
  FilterInput,
  reduxList,
  componentOptions,
)

/**
 * `mode` goes to the page and to the list, but `onLoadMore` to the page alone: it is taken out of
 * the rest, so `PeopleList` gets none. Handlers such as `onClickItem` travel on inside `list`.
 */
const PersonnelViewOverviewView = I18nComponent(
  ({
    title,
    optionsTitle,
    breadcrumbPath,
    parentId,
    onClickOptions,
    mode,
    onLoadMore,
    ...list
  }: OverviewSupply & ListProps<PeopleRow> & { title: string; optionsTitle: string }) => (
    <Page
      title={title}
      breadcrumbPath={breadcrumbPath}
      filterComponent={<PersonnelViewOverviewFilter parentId={parentId} />}
      headerRightContent={<IconButton icon="More" title={optionsTitle} onClick={onClickOptions} />}
      mode={mode}
      onLoadMore={onLoadMore}
    >
      <PeopleList {...list} mode={mode} useColumns useTypeHeaders />
    </Page>
  ),
  [
    { prop: 'title', code: 'personnel.home.header.label' },
    { prop: 'optionsTitle', code: 'icon.options.title' },
  ],
)

/**
 * Gives its first props once all three sources have emitted, and new ones whenever one of them
 * does. Without `distinctUntilChanged` every change of the state, however unrelated, would build a
 * new props object and a new breadcrumb array.
 */
const supply: PropStream<OverviewProps, OverviewSupply> = (state$) => (props$) =>
  combineLatest([
    props$,
    buildOrganizationLink$(state$),
    // It follows a choice at once, before the record has loaded.
    state$.pipe(
      map((state) => getOrganizationReduxItem(state).id),
      distinctUntilChanged(),
    ),
  ]).pipe(
    map(([props, organization, parentId]) => ({
      ...props,
      parentId,
      breadcrumbPath: [organization],
    })),
  )

/** The people and teams of the current organization. */
export const PersonnelViewOverview = Object.assign(
  fuse(supply)(ReduxListStreamedContainer(PersonnelViewOverviewView, reduxList, componentOptions)),
  { displayName: 'PersonnelViewOverview' },
)
