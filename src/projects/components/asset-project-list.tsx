/*
 * Draws the assets of a project as a framed list with one row per record. What concerns the frame,
 * such as scrolling and loading more, passes through untouched, while the two item handlers go to
 * each row. An empty list shows a hint together with the button that leads to choosing assets.
 */
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { getItemClass } from '~/core-utilities/item-class'
import type { AssetProjectRecord } from '~/projects/project-record'
import type { ListItem } from '~/state/lists/list-state'
import { type AssetProjectHandler, AssetProjectItem } from './asset-project-item'
import { ManageAssetsButton } from './manage-assets-button'

interface AssetProjectListProps {
  /**
   * The ids serve as React keys, so they have to be unique within the list.
   */
  list: readonly ListItem<AssetProjectRecord>[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem?: AssetProjectHandler
  onItemContextMenu?: AssetProjectHandler
}

/** The assets that a project has taken in. */
export const AssetProjectList = ({
  list,
  onClickItem,
  onItemContextMenu,
  ...frame
}: AssetProjectListProps) => (
  <List
    {...frame}
    className="AssetProjectList"
    transitionGroupClass="list list-framed"
    noDataHint="projects.assets.none.message"
    noDataStep={<ManageAssetsButton />}
  >
    {list.map((model) => (
      <AssetProjectItem
        key={model.id}
        className={getItemClass(model)}
        model={model}
        onClick={onClickItem}
        onContextMenu={onItemContextMenu}
      />
    ))}
  </List>
)
