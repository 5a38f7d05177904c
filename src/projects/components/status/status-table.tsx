import { Row } from '~/core-components/lists/rows'
import { StatusMark } from '~/core-components/marks/statuses'
import type { MetricPrefix, StatusMetrics } from './status-chart'

const ROWS = [
  { label: 'Cancelled', status: 'cancelled', figures: ['Cancelled'] },
  { label: 'Pending', status: 'pending', figures: ['Pending'] },
  { label: 'In Progress', status: 'in_progress', figures: ['InProgress'] },
  { label: 'Submitted', status: 'submitted', figures: ['Submitted'] },
  { label: 'Rejections', status: 'rejected', figures: ['Rejected', 'HasRejection'] },
  { label: 'Approved', status: 'approved', figures: ['Approved'] },
]

const buildStatusTable =
  (title: string, prefix: MetricPrefix) =>
  ({ metrics = {} }: { metrics?: StatusMetrics | null }) => {
    const sum = (figures: readonly string[]) => {
      const known = figures.flatMap((name) => metrics?.[prefix + name] ?? [])
      return known.length ? known.reduce((total, value) => total + value) : '-'
    }
    return (
      <section className="list-framed">
        <Row name={sum(['Count'])} line={title} />
        {ROWS.map(({ label, status, figures }) => (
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
