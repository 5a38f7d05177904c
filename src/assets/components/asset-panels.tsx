import { FeedList } from '~/activity-feed/components/feed-list'
import { type Slide, SlideBox } from '~/core-components/page/slide-box'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'

/** What is known of an asset only while it is worked on in a project. */
const listWork = (id: string): Slide[] => [
  {
    title: 'Activity Feed',
    content: (
      <FeedList
        className="AssetViewOverview__feed"
        scrollClassName="AssetViewOverview__feedScroll"
        id={id}
        collection={ASSET_PROJECT_COLLECTION}
      />
    ),
  },
]

/** What else there is to know of an asset. */
export function AssetPanels({ assetProjectId }: { assetProjectId?: string }) {
  const slides = assetProjectId ? listWork(assetProjectId) : []
  return (
    slides.length > 0 && (
      <div className="AssetViewOverview__panels">
        <SlideBox slides={slides} />
      </div>
    )
  )
}
