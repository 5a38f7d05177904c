/*
 * Draws the page of an asset with its projects: the project in use on top, the others in a list
 * below it and panels with further data at the side. Two layers feed the view:
 * `supplyAssetOverview` brings the asset, the ids and the handlers, and its `parentId` then lets
 * the list container load the projects of that asset. The filter in the head works on the same
 * list, so a change there comes back to the view as a new `list` and `mode`.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { reduxList } from '~/assets/store/assets-projects-list'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { ViewMode } from '~/core-components/enums'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { filterModalOptions } from '~/projects/components/status-filter'
import type { AssetProjectRecord } from '~/projects/project-record'
import { fuse } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { AssetViewBanner } from './asset-banner'
import { type AssetOverviewSupply, supplyAssetOverview } from './asset-overview-supply'
import { AssetPanels } from './asset-panels'
import { AssetProjectCard } from './asset-project-card'
import { AssetProjectCardList } from './asset-project-card-list'
import './asset-overview.css'

/**
 * Shared by the filter and the list container at the end, so that both work with the same settings
 * of the same list.
 */
const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  filterModalOptions,
})

/**
 * Made once at module level: a component created during a render would be a new type each time,
 * and React would mount it afresh and lose its state.
 */
const AssetViewOverviewFilter = ReduxListFilterStreamedContainer(
  FilterInput<StatusFilter>,
  reduxList,
  componentOptions,
)

/**
 * What the page's host passes in; everything else reaches the view from the two containers.
 */
interface AssetOverviewHost {
  /** The panel of the asset's data tags. */
  children?: ReactNode
  /**
   * Optional, though the options button is drawn either way; without a handler a click on it does
   * nothing.
   */
  onClickOptions?(event: MouseEvent): unknown
}

/**
 * Beyond the host's props, `list`, `mode` and `onLoadMore` come from the list container and the
 * rest from the supply.
 */
const AssetViewOverviewView = ({
  breadcrumbPath,
  parentId,
  asset,
  assetProject,
  assetProjectId,
  onClickEdit,
  onClickItem,
  onClickProjects,
  onClickOptions,
  list,
  mode,
  onLoadMore,
  children,
}: AssetOverviewHost & AssetOverviewSupply & ListProps<ListItem<AssetProjectRecord>>) => {
  // The record from the store comes first; until it is read, the list may already hold one with
  // the same id. If neither has it, this is undefined and the page shows no chosen project, and
  // the panels get no project id.
  const chosen = assetProject ?? list?.find(({ id }) => id === assetProjectId)
  // True when the list has nothing beyond the chosen project: with p1 chosen, [p1] gives true and
  // [p1, p2] false. The heading above the other projects is then left out. The length is tested
  // because `every` is true for an empty list.
  const isOnlyChosen = Boolean(list?.length) && list?.every(({ id }) => id === chosen?.id)
  // Holds only while loading with nothing chosen to show. It hides the heading of the list and
  // picks the list's key, so React mounts a new list as soon as this changes.
  const isAwaited = !chosen && mode === ViewMode.LOADING
  return (
    <ProjectLayout
      className="AssetViewOverview"
      title={<I18nMessage message="assets.home.header.label" />}
      breadcrumbPath={breadcrumbPath}
      filterComponent={<AssetViewOverviewFilter parentId={parentId} />}
      headerRightContent={<OptionsButton onClick={(event) => onClickOptions?.(event)} />}
      bannerContent={<AssetViewBanner asset={asset} onClickEdit={onClickEdit} />}
      mode={mode}
      onLoadMore={onLoadMore}
    >
      <div className="AssetViewOverview__columns">
        <div
          className={clsx(
            'AssetViewOverview__projects',
            mode === ViewMode.LOADING && 'AssetViewOverview__projects_awaited',
          )}
        >
          {chosen && (
            <>
              <h3 className="label">
                <I18nMessage message="assets.projects.nav.banner.project.selected" />
              </h3>
              <AssetProjectCard isChosen model={chosen} onClick={onClickItem} />
            </>
          )}
          {mode !== ViewMode.NO_DATA && !isAwaited && !isOnlyChosen && (
            <h3 className="label">
              <I18nMessage message="assets.projects.nav.banner.description" />
            </h3>
          )}
          <AssetProjectCardList
            // What is awaited gives way to what comes, and is not pushed down by it.
            key={isAwaited ? 'awaited' : 'known'}
            list={list}
            mode={mode}
            filterId={chosen?.id}
            onClickItem={onClickItem}
            noDataHint={
              onClickEdit ? 'assets.projects.none.editor.message' : 'assets.projects.none.message'
            }
            noDataStep={
              onClickEdit && (
                <Button
                  className="button"
                  label={<I18nMessage message="projects.nav.banner.title" />}
                  onClick={onClickProjects}
                />
              )
            }
          />
        </div>
        <AssetPanels dataTags={children} assetProjectId={chosen?.id} />
      </div>
    </ProjectLayout>
  )
}

/** What the current asset is, and the projects that it takes part in. */
export const AssetViewOverview = Object.assign(
  fuse(supplyAssetOverview<AssetOverviewHost>())(
    ReduxListStreamedContainer(AssetViewOverviewView, reduxList, componentOptions),
  ),
  { displayName: 'AssetViewOverview' },
)
