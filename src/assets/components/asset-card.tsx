/*
 * Draws one row of an asset list, for a plain asset or for an asset as a project holds it. The
 * view first finds out which of the two kinds it has, and from that picks the asset to show, the
 * target of a click on the row, the foot and the buttons. The exported component wraps the view so
 * that its four labels are translated from message codes before it is drawn.
 */
import { clsx } from 'clsx'
import type { MouseEvent, TouchEvent } from 'react'
import type { AssetRecord } from '~/assets/asset-record'
import { Button } from '~/core-components/buttons/button'
import { Card } from '~/core-components/lists/card'
import { ListItem } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import type { SvgIconName } from '~/core-components/marks/icons'
import { StatusPill } from '~/core-components/marks/statuses'
import { I18nComponent } from '~/core-utilities/i18n'
import type { AssetProjectRecord } from '~/projects/project-record'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import { AssetPicture } from './asset-picture'
import './asset-card.css'

/** An asset by itself, or within a project. */
type Row = AssetRecord | AssetProjectRecord

/**
 * The row travels with the event, so one handler can serve a whole list; it is optional, and a
 * handler has to cope without it.
 */
export type AssetHandler<Model extends Row> = (
  event: MouseEvent | TouchEvent,
  model?: Model,
) => unknown

interface AssetCardProps<Model extends Row = Row> {
  className?: string
  model: Model
  onNavToOverview?: AssetHandler<Model>
  onNavToTasks?: AssetHandler<Model>
}

/**
 * These labels are filled in by the I18nComponent wrapper at the end; users of AssetCard pass only
 * the props above.
 */
interface AssetCardFace extends AssetCardProps {
  statusLabel: string
  overviewLabel: string
  tasksLabel: string
  projectsCountLabel: string
}

/**
 * Tells the kinds apart by the presence of the key, not by its value: a record with an `asset` key
 * that holds undefined still counts as a project's.
 */
const isInProject = (model: Row): model is AssetProjectRecord => 'asset' in model

/**
 * Hands the row to the button as its bound parameter, so that the handler gets the same model as
 * from a click on the row.
 */
const NavButton = (props: {
  label: string
  icon: SvgIconName
  model: Row
  onClick: AssetHandler<Row>
}) => (
  <Button
    className="button button-small AssetCard__navButton"
    label={props.label}
    icon={props.icon}
    bindParam={props.model}
    onClick={props.onClick}
  />
)

const AssetCardView = ({
  className,
  model,
  onNavToOverview,
  onNavToTasks,
  statusLabel,
  overviewLabel,
  tasksLabel,
  projectsCountLabel,
}: AssetCardFace) => {
  // Null for a plain asset. The row itself leads to the tasks when this is set and to the overview
  // otherwise, while the buttons appear according to the handlers given.
  const inProject = isInProject(model) ? model : null
  // For a plain asset the row is the asset. A project record whose asset is not filled in is also
  // read as one, so name and picture then come from the record itself.
  const asset = inProject?.asset ?? (model as AssetRecord)
  const { tags = [] } = model
  return (
    <ListItem
      className={clsx('AssetCard', className)}
      bindParam={model}
      onClick={inProject ? onNavToTasks : onNavToOverview}
    >
      <Card
        cover={<AssetPicture asset={asset} className="AssetCard__image" />}
        lead={<AssetPicture asset={asset} className="AssetCard__smallImage" />}
        name={asset.name}
        line={asset.geo?.properties?.address}
        text={asset.identifier && `ID: ${asset.identifier}`}
        foot={
          inProject ? (
            <>
              {statusLabel}:
              <StatusPill status={inProject.status ?? 'pending'} />
              <IconText icon="Folder">{getFileRequirementMetrics(inProject.metrics)}</IconText>
            </>
          ) : (
            model.metrics && <IconText icon="Project">{projectsCountLabel}</IconText>
          )
        }
      >
        {tags.length > 0 && <p className="card-tags">{tags.map((tag) => `#${tag}`).join(', ')}</p>}
        {(onNavToOverview || (inProject && onNavToTasks)) && (
          <div className="AssetCard__buttons">
            {onNavToOverview && (
              <NavButton
                icon="Home"
                label={overviewLabel}
                model={model}
                onClick={onNavToOverview}
              />
            )}
            {inProject && onNavToTasks && (
              <NavButton icon="Tasks" label={tasksLabel} model={model} onClick={onNavToTasks} />
            )}
          </div>
        )}
      </Card>
    </ListItem>
  )
}

/**
 * A project's row never shows this count, so 0 merely satisfies the label's parameters; an asset
 * without metrics counts as 0 too.
 */
const countProjects = (model: Row) =>
  isInProject(model) ? 0 : ((model as AssetRecord).metrics?.projectsTotal ?? 0)

/** One asset among those that a member can choose. */
export const AssetCard = Object.assign(
  I18nComponent(AssetCardView, [
    { prop: 'statusLabel', code: 'status.label' },
    { prop: 'overviewLabel', code: 'default.tabs.overview.title' },
    { prop: 'tasksLabel', code: 'projects.tabs.tasks.list.title' },
    {
      prop: 'projectsCountLabel',
      code: 'assets.card.metrics.projects.label',
      // Worked out from the card's own props, so the translated count follows the model:
      // `projectsTotal` of 3 gives a count of 3.
      params: ({ model }: AssetCardProps) => ({ count: countProjects(model) }),
    },
  ]),
  { displayName: 'AssetCard' },
)
