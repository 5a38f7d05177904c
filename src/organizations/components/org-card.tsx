/*
 * Draws one organization as a list row with its avatar, name, description and contact person. The
 * view takes its two labels as plain props and `I18nComponent` fills them from message codes, so
 * callers pass only what `OrgCardProps` lists.
 */
import type { MouseEvent, TouchEvent } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { Card } from '~/core-components/lists/card'
import { ListItem } from '~/core-components/lists/rows'
import { RecordAvatar } from '~/core-components/marks/avatars'
import { I18nComponent } from '~/core-utilities/i18n'
import type { OrgRecord } from '~/organizations/org-record'
import { PeopleItem } from '~/personnel/components/people-item'

/**
 * The organization is the one that the row and the button get as `bindParam`.
 */
export type OrgHandler = (event: MouseEvent | TouchEvent, organization?: OrgRecord) => unknown

interface OrgCardProps {
  model: OrgRecord
  className?: string
  onClick?: OrgHandler
  onShowOptions?: OrgHandler
}

/**
 * These names must match the `prop` entries given to `I18nComponent`, or the view would lack its
 * labels.
 */
interface OrgCardFace extends OrgCardProps {
  pocLabel: string
  optionsTitle: string
}

/**
 * `onShowOptions` is bound twice, to the row's context menu and to the button, so the options can
 * be reached without a right click.
 */
const OrgCardView = ({
  model,
  className,
  onClick,
  onShowOptions,
  pocLabel,
  optionsTitle,
}: OrgCardFace) => (
  <ListItem className={className} bindParam={model} onClick={onClick} onContextMenu={onShowOptions}>
    <Card
      lead={<RecordAvatar model={model} size={32} targetSize={38} />}
      name={model.name}
      action={
        <IconButton icon="Down" title={optionsTitle} bindParam={model} onClick={onShowOptions} />
      }
      text={model.description}
    >
      <div className="card-person">
        <b>{pocLabel}</b>
        <PeopleItem model={model.poc} isSimple avatarImageWidth={20} />
      </div>
    </Card>
  </ListItem>
)

/** One organization among those that a member can choose. */
export const OrgCard = Object.assign(
  I18nComponent(OrgCardView, [
    { prop: 'pocLabel', code: 'organizations.poc.header.label' },
    { prop: 'optionsTitle', code: 'icon.options.title' },
  ]),
  { displayName: 'OrgCard' },
)
