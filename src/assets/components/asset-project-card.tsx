/*
 * Draws one project of an asset as a clickable card with its name, description, status, file
 * progress and tags. The asset itself is not named, since the card is used on that asset's own
 * page. A record without a status is shown as pending.
 */
import { clsx } from 'clsx'
import type { MouseEvent, TouchEvent } from 'react'
import { Card } from '~/core-components/lists/card'
import { ListItem } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { StatusPill } from '~/core-components/marks/statuses'
import type { AssetProjectRecord } from '~/projects/project-record'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'

/**
 * The model may be missing by type, so a handler has to test for it before use.
 */
export type AssetProjectCardHandler = (
  event: MouseEvent | TouchEvent,
  model?: AssetProjectRecord,
) => unknown

interface AssetProjectCardProps {
  className?: string
  /**
   * Its `project` may be absent; name and text are then simply left empty.
   */
  model: AssetProjectRecord
  /** It is the one that the member works in. */
  isChosen?: boolean
  onClick: AssetProjectCardHandler
}

/** One of the projects that an asset takes part in. */
export const AssetProjectCard = ({
  className,
  model,
  isChosen,
  onClick,
}: AssetProjectCardProps) => (
  <ListItem className={clsx('AssetProjectCard', className)} bindParam={model} onClick={onClick}>
    <Card
      className={clsx(isChosen && 'card-chosen')}
      name={model.project?.name}
      text={model.project?.description}
      foot={
        <>
          <StatusPill status={model.status ?? 'pending'} />
          <IconText icon="Folder">{getFileRequirementMetrics(model.metrics)}</IconText>
        </>
      }
      tags={model.tags}
    />
  </ListItem>
)
