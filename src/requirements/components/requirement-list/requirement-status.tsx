import type { ReactNode } from 'react'
import { stopPropagation } from '~/core-components/helpers'
import type { FileRequirement, FormRequirement } from '~/requirements/requirement-record'
import { StatelessStatusSelector, statusOf } from '~/tasks/components/status/status-selector'

interface RequirementStatusProps {
  model: FileRequirement | FormRequirement
  title?: string
  /** Stands in place of the status while it is there. */
  busySign?: ReactNode
}

/** The status at the head of a requirement's row, with presses of its own. */
export const RequirementStatus = ({ model, title, busySign }: RequirementStatusProps) => (
  // biome-ignore lint/a11y: only keeps the presses of the status from the row's own
  <span title={title} onClick={stopPropagation}>
    {busySign || <StatelessStatusSelector {...statusOf(model)} hideValue />}
  </span>
)
