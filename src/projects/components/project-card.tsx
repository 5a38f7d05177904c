/*
 * Draws a project as a list item around a card with its name, description, tags, status and number
 * of assets. The view receives two texts as props, and the I18nComponent wrapper fills them from
 * message codes, so a caller passes only the model, a class and its handlers. The model is bound
 * to both the item and its button, and a context menu on the item leads to the same handler as the
 * button.
 */
import { clsx } from 'clsx'
import type { MouseEvent, TouchEvent } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { Card } from '~/core-components/lists/card'
import { ListItem } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { StatusPill } from '~/core-components/marks/statuses'
import { I18nComponent } from '~/core-utilities/i18n'
import type { ProjectRecord } from '~/projects/project-record'

/**
 * The project is optional in this type, so a handler must cope with a call that brings only the
 * event.
 */
export type ProjectHandler = (event: MouseEvent | TouchEvent, project?: ProjectRecord) => unknown

interface ProjectCardProps {
  model: ProjectRecord
  className?: string
  onClick?: ProjectHandler
  onShowOptions?: ProjectHandler
}

interface ProjectCardFace extends ProjectCardProps {
  assetCountLabel: string
  optionsTitle: string
}

const ProjectCardView = ({
  model,
  className,
  onClick,
  onShowOptions,
  assetCountLabel,
  optionsTitle,
}: ProjectCardFace) => (
  <ListItem
    className={clsx('ProjectCard', className)}
    bindParam={model}
    onClick={onClick}
    onContextMenu={onShowOptions}
  >
    <Card
      name={model.name}
      action={
        <IconButton icon="Down" title={optionsTitle} bindParam={model} onClick={onShowOptions} />
      }
      text={model.description}
      foot={
        <>
          <StatusPill status={model.status ?? 'pending'} />
          <IconText icon="Asset">{assetCountLabel}</IconText>
        </>
      }
      tags={model.tags}
    />
  </ListItem>
)

/** One project among those that a member can choose. */
export const ProjectCard = Object.assign(
  I18nComponent(ProjectCardView, [
    {
      prop: 'assetCountLabel',
      code: 'projects.card.metrics.assets.label',
      // A project without metrics counts as 0 assets, so the message has a number in either case.
      params: ({ model }: ProjectCardProps) => ({
        count: model.metrics?.asset?.assetProjectCount ?? 0,
      }),
    },
    { prop: 'optionsTitle', code: 'icon.options.title' },
  ]),
  { displayName: 'ProjectCard' },
)
