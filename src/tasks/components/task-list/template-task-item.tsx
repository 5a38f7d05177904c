/*
 * Draws a template's task as a single row with its name, its description and the progress of its
 * files, and reports presses together with the record.
 */
import { clsx } from 'clsx'
import { ListItem, Row } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { SvgIcon } from '~/core-components/marks/icons'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import type { TaskRecord } from '~/tasks/task-record'

/**
 * The record comes second, from bindParam, which spares a closure for each row.
 */
export type TaskHandler = (event: unknown, task?: TaskRecord) => unknown

interface TemplateTaskItemProps {
  /**
   * The description serves as both second line and tooltip, so one that is cut short can still be
   * read.
   */
  model: TaskRecord
  className?: string
  onClick: TaskHandler
  onContextMenu: TaskHandler
}

/** A task of a template: nobody works on it, so it has neither status nor date. */
export const TemplateTaskItem = ({
  model,
  className,
  onClick,
  onContextMenu,
}: TemplateTaskItemProps) => (
  <ListItem
    className={clsx('TaskCard TaskCard_template', className)}
    bindParam={model}
    onClick={onClick}
    onContextMenu={onContextMenu}
  >
    <Row
      className="double-line"
      name={model.name}
      title={model.description}
      line={model.description}
      count={<IconText icon="Folder">{getFileRequirementMetrics(model.metrics)}</IconText>}
      trail={<SvgIcon icon="Next" />}
    />
  </ListItem>
)
