import { type ComponentProps, useEffect, useState } from 'react'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import { StatusChart } from './status-chart'
import type { StatusMetrics } from './status-slices'

const logger = buildLogger('components')

interface LiveStatusChartProps
  extends Pick<ComponentProps<typeof StatusChart>, 'label' | 'metricPrefix'> {
  assetProjectId: string
}

/** The chart of an asset within a project, kept in step with the server's figures. */
export function LiveStatusChart({ assetProjectId, ...chart }: LiveStatusChartProps) {
  const [metrics, setMetrics] = useState<StatusMetrics | null>(null)
  useEffect(() => {
    const { FirebaseUtil } = LiveStatusChart.dependencies
    if (!FirebaseUtil) return
    setMetrics(null)
    const following = FirebaseUtil.firebaseRef(
      `${ASSET_PROJECT_COLLECTION}-metrics`,
      assetProjectId,
      'data',
    )
      .observe('value')
      .subscribe({
        next: (snapshot) => setMetrics((snapshot.val() as StatusMetrics | null) ?? {}),
        error: (err) => logger.warn({ err }, 'The figures of an asset cannot be read'),
      })
    return () => following.unsubscribe()
  }, [assetProjectId])
  return <StatusChart {...chart} metrics={metrics} />
}

LiveStatusChart.$inject = ['FirebaseUtil'] as const
LiveStatusChart.dependencies = {} as Partial<Pick<Services, 'FirebaseUtil'>>
