/*
 * Shows the figures of the status chart as rows of text, one for the total and one for each slice.
 * A builder fixes the title and the prefix, which gives one table for tasks and one for
 * requirements.
 */
import { Row } from '~/core-components/lists/rows'
import { StatusMark } from '~/core-components/marks/statuses'
import { type MetricPrefix, SLICES, type StatusMetrics } from './status-slices'

const buildStatusTable =
  (title: string, prefix: MetricPrefix) =>
  ({ metrics = {} }: { metrics?: StatusMetrics | null }) => {
    const sum = (figures: readonly string[]) => {
      // Unknown figures vanish here while a known 0 stays, so 0 and a dash remain distinct. The
      // length check also guards reduce, which throws on an empty array without a start value.
      const known = figures.flatMap((name) => metrics?.[prefix + name] ?? [])
      return known.length ? known.reduce((total, value) => total + value) : '-'
    }
    return (
      <section className="list-framed">
        <Row name={sum(['Count'])} line={title} />
        {SLICES.map(({ label, status, figures }) => (
          <Row
            key={status}
            lead={<StatusMark status={status} />}
            name={label}
            trail={<span>{sum(figures)}</span>}
          />
        ))}
      </section>
    )
  }

// The figures of a status chart as rows, for page templates.

export const TaskStatusTable = buildStatusTable('Tasks', 'task')
export const RequirementStatusTable = buildStatusTable('Requirements', 'req')
