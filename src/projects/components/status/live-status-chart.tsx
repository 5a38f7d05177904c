/*
 * Feeds the status chart from Firebase. An effect follows the metrics of one asset project
 * together with the state of the connection, and puts both into a single state object that is
 * spread over the chart's props.
 */
import { type ComponentProps, useEffect, useState } from 'react'
import { combineLatest, map, startWith } from 'rxjs'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import { StatusChart } from './status-chart'
import type { StatusMetrics } from './status-slices'

const logger = buildLogger('components')

type Figures = Pick<ComponentProps<typeof StatusChart>, 'metrics' | 'isOnline'>

/**
 * isOnline is left out here, so the chart falls back on its default of true and shows that it is
 * loading.
 */
const AWAITED: Figures = { metrics: null }

interface LiveStatusChartProps
  extends Pick<ComponentProps<typeof StatusChart>, 'label' | 'metricPrefix'> {
  assetProjectId: string
}

/** The chart of an asset within a project, kept in step with the server's figures. */
export function LiveStatusChart({ assetProjectId, ...chart }: LiveStatusChartProps) {
  const [figures, setFigures] = useState<Figures>(AWAITED)
  useEffect(() => {
    const { FirebaseConnectionService: connection, FirebaseUtil } = LiveStatusChart.dependencies
    if (!connection || !FirebaseUtil) return
    // combineLatest emits nothing until both sources have a value. The leading null lets the
    // connection's state through before the first snapshot, while a snapshot without data becomes
    // {}, which counts as read.
    const metrics$ = FirebaseUtil.firebaseRef(
      `${ASSET_PROJECT_COLLECTION}-metrics`,
      assetProjectId,
      'data',
    )
      .observe('value')
      .pipe(
        map((snapshot) => (snapshot.val() as StatusMetrics | null) ?? {}),
        startWith(null),
      )
    const isOnline$ = connection.lost$.pipe(map((isLost) => !isLost))
    const following = combineLatest({ metrics: metrics$, isOnline: isOnline$ }).subscribe({
      next: setFigures,
      error: (err) => logger.warn({ err }, 'The figures of an asset cannot be read'),
    })
    // A new id or an unmount ends the old subscription, so late figures of another asset cannot
    // get into this chart.
    return () => following.unsubscribe()
  }, [assetProjectId])
  return <StatusChart {...chart} {...figures} />
}

LiveStatusChart.$inject = ['FirebaseConnectionService', 'FirebaseUtil'] as const
// These must be set before the effect runs, since it reads them only on mounting and when the id
// changes.
LiveStatusChart.dependencies = {} as Partial<
  Pick<Services, (typeof LiveStatusChart.$inject)[number]>
>
