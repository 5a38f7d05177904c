import { FeedList } from '~/activity-feed/components/feed-list'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'

/** What else there is to know of an asset while it is worked on in a project. */
export const AssetPanels = ({ assetProjectId }: { assetProjectId: string }) => (
  <div className="AssetViewOverview__panels">
    <h3 className="label">Activity Feed</h3>
    <FeedList
      className="AssetViewOverview__feed"
      scrollClassName="AssetViewOverview__feedScroll"
      id={assetProjectId}
      collection={ASSET_PROJECT_COLLECTION}
    />
  </div>
)
