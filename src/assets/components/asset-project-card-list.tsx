/*
 * Lists the projects of an asset as cards and leaves out the one with `filterId`, which the page
 * shows by itself. While such an id is set, the frame is told not to show its no-data message,
 * because the asset does have a project even if the list ends up empty.
 */
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import type { NoDataProps } from '~/core-components/page/status-overlay'
import type { AssetProjectRecord } from '~/projects/project-record'
import { AssetProjectCard, type AssetProjectCardHandler } from './asset-project-card'

interface AssetProjectCardListProps extends NoDataProps {
  /**
   * Undefined is read as an empty list, so the frame can be drawn before anything has arrived.
   */
  list?: readonly AssetProjectRecord[]
  /** The id of the one that is shown elsewhere. */
  filterId?: string | null
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem: AssetProjectCardHandler
}

/** The projects that an asset takes part in. */
export const AssetProjectCardList = ({
  list = [],
  filterId,
  onClickItem,
  ...frame
}: AssetProjectCardListProps) => (
  <List
    {...frame}
    className="AssetProjectCardList"
    transitionGroupClass="AssetProjectCardList__container cards"
    showNoData={!filterId}
  >
    {list
      .filter(({ id }) => id !== filterId)
      .map((model) => (
        <AssetProjectCard
          key={model.id}
          className="AssetProjectCardList__card"
          model={model}
          onClick={onClickItem}
        />
      ))}
  </List>
)
