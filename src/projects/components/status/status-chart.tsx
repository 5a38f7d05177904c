/*
 * Draws a count, a ring of slices and a legend, or a notice in place of the last two. Metrics
 * arrive as a flat record, convertData adds up the figures of each slice, and the ring gets only
 * the slices above zero while the legend lists all of them. The exported StatusChart is the same
 * component wrapped so that its available width is measured; until there is a width, it counts as
 * loading.
 */
import type { CSSProperties } from 'react'
import { PieChart } from 'react-minimal-pie-chart'
import { ViewMode } from '~/core-components/enums'
import { StatusMark } from '~/core-components/marks/statuses'
import { withAvailableWidth } from '~/core-components/page/layout'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { isRecord } from '~/core-utilities/is-record'
import { type MetricPrefix, SLICES, type StatusMetrics } from './status-slices'
import './status-chart.css'

/** What the sides of the card take from its ring, in px. */
const MARGIN = 40
/** Of the ring's radius, in percent. */
const RING = 40
/** Between its slices, in degrees. */
const GAP = 2
/**
 * Compared as a string with the slices' colors to choose a white label, so a black slice must be
 * written in just this way.
 */
const BLACK = '#000'

/**
 * Sorted as a copy, because SLICES is shared with the status table, which shows it in its own
 * order.
 */
const IN_ORDER = [...SLICES].sort((a, b) => a.place - b.place)

export const StatusColors = IN_ORDER.map(({ color }) => color)

/**
 * Names are the prefix plus a figure: with 'task' and the figures Rejected and HasRejection,
 * values of 1 and 1 would give 2. A missing figure adds 0.
 */
export const convertData = (metrics: StatusMetrics, prefix: MetricPrefix) =>
  IN_ORDER.map(({ figures, ...slice }) => ({
    ...slice,
    value: figures.reduce((sum, name) => sum + (metrics[prefix + name] ?? 0), 0),
  }))

interface StatusChartProps {
  label: string
  metricPrefix: MetricPrefix
  /** Null until they have been read. */
  metrics: StatusMetrics | null
  /** Whether they can come. */
  isOnline?: boolean
  availableWidth?: number
}

/**
 * The ring takes the outer 40 percent of the radius, so a label at 100 - 40 / 2 = 80 sits in the
 * middle of the band. The start angle of -90 puts the first slice at the top, and a single slice
 * has no gap, which leaves the circle closed.
 */
const Ring = ({ slices, size }: { slices: ReturnType<typeof convertData>; size: number }) => (
  <PieChart
    className="StatusChart__ring"
    data={slices}
    lineWidth={RING}
    paddingAngle={slices.length > 1 ? GAP : 0}
    startAngle={-90}
    style={{ width: size, height: size }}
    label={({ dataEntry }) => dataEntry.value}
    labelPosition={100 - RING / 2}
    labelStyle={(index) => ({
      fill: slices[index]?.color === BLACK ? '#fff' : BLACK,
    })}
  />
)

export function BaseStatusChartComponent({
  label,
  metricPrefix,
  metrics,
  isOnline = true,
  availableWidth,
}: StatusChartProps) {
  // A width of 0 has been measured and is not loading; it ends in the notice for no data instead.
  const isLoading = !isRecord(metrics) || availableWidth === undefined
  // Used only while loading. Figures that have come but wait for a width are loading even offline;
  // the network notice needs both null metrics and no connection.
  const awaited = metrics || isOnline ? ViewMode.LOADING : ViewMode.ENONET
  // The total is a figure of its own and not the sum of the slices.
  const count = isLoading ? 0 : (metrics[`${metricPrefix}Count`] ?? 0)
  const data = isLoading ? [] : convertData(metrics, metricPrefix)
  const size = ((availableWidth ?? 0) - MARGIN) * 0.5
  return (
    <section className="StatusChart">
      <b className="StatusChart__count">{count > 0 ? count : '-'}</b>
      <span className="StatusChart__label">{label}</span>
      {count > 0 && size > 0 ? (
        <>
          <Ring slices={data.filter(({ value }) => value > 0)} size={size} />
          <ul className="StatusChart__legend">
            {data.map((slice) => (
              <li key={slice.status} style={{ '--slice-color': slice.color } as CSSProperties}>
                <StatusMark status={slice.status} />
                {slice.label}
              </li>
            ))}
          </ul>
        </>
      ) : (
        <div className="StatusChart__nothing">
          <StatusOverlayComponent mode={isLoading ? awaited : ViewMode.NO_DATA} />
        </div>
      )}
    </section>
  )
}

/** How the tasks or the requirements of something are spread over their statuses. */
export const StatusChart = withAvailableWidth(BaseStatusChartComponent)
