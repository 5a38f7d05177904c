/*
 * Draws one asset of a project as a row with its status, name, progress and comments. The second
 * line shows a status note if there is one, else the identifier, else nothing. The note comes from
 * a hook that is called amid the markup, so it must stay the first operand there and never become
 * conditional. The model is bound to the row, which is how the click handlers learn which asset
 * was meant.
 */
import { clsx } from 'clsx'
import type { MouseEvent, TouchEvent } from 'react'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { ListItem, Row } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { SvgIcon } from '~/core-components/marks/icons'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import type { AssetProjectRecord } from '~/projects/project-record'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import { useStatusNote } from '~/tasks/components/status/status-note'
import { StatelessStatusSelector, statusOf } from '~/tasks/components/status/status-selector'

/**
 * The model is optional in the type, so a handler has to cope with an event that brings none.
 */
export type AssetProjectHandler = (
  event: MouseEvent | TouchEvent,
  model?: AssetProjectRecord,
) => unknown

interface AssetProjectItemProps {
  className?: string
  /**
   * A missing status is shown as 'pending', and a missing collection falls back to that of asset
   * projects for the comments.
   */
  model: AssetProjectRecord
  onClick?: AssetProjectHandler
  onContextMenu?: AssetProjectHandler
}

/** One asset among those of a project. */
export const AssetProjectItem = ({
  className,
  model,
  onClick,
  onContextMenu,
}: AssetProjectItemProps) => (
  <ListItem
    className={clsx('AssetProjectItem', className)}
    title={model.shortName}
    bindParam={model}
    onClick={onClick}
    onContextMenu={onContextMenu}
  >
    <Row
      className="double-line"
      lead={
        <StatelessStatusSelector
          {...statusOf(model)}
          status={model.status ?? 'pending'}
          hideValue
        />
      }
      name={model.shortName}
      line={
        useStatusNote(model) ??
        (model.identifier && <span title={model.identifier}>{model.identifier}</span>)
      }
      count={<IconText icon="Folder">{getFileRequirementMetrics(model.metrics)}</IconText>}
      trail={
        <>
          <CommentIndicator
            chatId={model.id}
            collection={model.collection ?? ASSET_PROJECT_COLLECTION}
          />
          <SvgIcon icon="Next" />
        </>
      }
    />
  </ListItem>
)
