import type { ReactNode } from 'react'
import { FeedList } from '~/activity-feed/components/feed-list'
import { type Slide, SlideBox } from '~/core-components/page/slide-box'
import { LiveStatusChart } from '~/projects/components/status/live-status-chart'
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
  {
    title: 'Tasks',
    heading: 'Metrics',
    className: 'AssetViewOverview__metrics',
    content: <LiveStatusChart label="Tasks" metricPrefix="task" assetProjectId={id} />,
  },
  {
    title: 'Requirements',
    heading: null,
    content: <LiveStatusChart label="Requirements" metricPrefix="req" assetProjectId={id} />,
  },
]

interface AssetPanelsProps {
  /** What is answered to the asset's data tags. */
  dataTags?: ReactNode
  assetProjectId?: string
}

/** What else there is to know of an asset. */
export function AssetPanels({ dataTags, assetProjectId }: AssetPanelsProps) {
  const slides = [
    ...(dataTags ? [{ title: 'Data Tags', content: dataTags }] : []),
    ...(assetProjectId ? listWork(assetProjectId) : []),
  ]
  return (
    slides.length > 0 && (
      <div className="AssetViewOverview__panels">
        <SlideBox slides={slides} />
      </div>
    )
  )
}
