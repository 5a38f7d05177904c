import { FeedList } from '~/activity-feed/components/feed-list'
import { SlideBox } from '~/core-components/page/slide-box'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'

/** What else there is to know of an asset while it is worked on in a project. */
export const AssetPanels = ({ assetProjectId }: { assetProjectId: string }) => (
  <div className="AssetViewOverview__panels">
    <SlideBox
      slides={[
        {
          title: 'Activity Feed',
          content: (
            <FeedList
              className="AssetViewOverview__feed"
              scrollClassName="AssetViewOverview__feedScroll"
              id={assetProjectId}
              collection={ASSET_PROJECT_COLLECTION}
            />
          ),
        },
      ]}
    />
  </div>
)
