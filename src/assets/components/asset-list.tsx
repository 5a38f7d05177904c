/*
 * Lays out asset cards in the shared list frame. It serves plain assets and project records alike
 * and hands both navigation handlers on to each card, which decides by its own model what they are
 * used for. Props not named here, such as the no-data texts, go straight to the frame.
 */
import type { AssetRecord } from '~/assets/asset-record'
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import type { NoDataProps } from '~/core-components/page/status-overlay'
import type { AssetProjectRecord } from '~/projects/project-record'
import { AssetCard, type AssetHandler } from './asset-card'

/**
 * One type parameter ties list and handlers together. The casts further down widen the handlers
 * for the card, which is sound as long as each card gets a model from this same list.
 */
interface AssetListProps<Model extends AssetRecord | AssetProjectRecord> extends NoDataProps {
  list: readonly Model[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onNavToOverview?: AssetHandler<Model>
  onNavToTasks?: AssetHandler<Model>
}

/** The assets of an organization, or those that a project has taken in. */
export const AssetList = <Model extends AssetRecord | AssetProjectRecord>({
  list,
  mode,
  onNavToOverview,
  onNavToTasks,
  ...frame
}: AssetListProps<Model>) => (
  <List
    {...frame}
    mode={mode}
    className="AssetList"
    transitionGroupClass="AssetList__container cards"
  >
    {list.map((model) => (
      <AssetCard
        key={model.id}
        className="AssetList__card"
        model={model}
        onNavToOverview={onNavToOverview as AssetHandler<AssetRecord | AssetProjectRecord>}
        onNavToTasks={onNavToTasks as AssetHandler<AssetRecord | AssetProjectRecord>}
      />
    ))}
  </List>
)
