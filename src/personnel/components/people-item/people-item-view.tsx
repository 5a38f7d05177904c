/*
 * Draws a record as a full row of a list, with its avatar, name, role and a mark at the end. The
 * presence hook sits in a small avatar component of its own, so a change of the dot renders that
 * part again and not the whole row.
 */
import { clsx } from 'clsx'
import { ListItem, Row } from '~/core-components/lists/rows'
import { RecordAvatar } from '~/core-components/marks/avatars'
import { SvgIcon } from '~/core-components/marks/icons'
import { I18nMessage } from '~/core-utilities/i18n'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import { isUser } from '~/personnel/people-record'
import { getInitials } from './initials'
import type { PeopleItemFace, RowLook } from './people-item'
import { usePresenceClass } from './use-presence-class'
import './people-item.css'

const AVATAR_SIZE = 44

/** Only the avatar changes while a user comes and goes. */
const PeopleAvatar = ({ record }: Pick<PeopleItemFace, 'record'>) => (
  <RecordAvatar
    model={record}
    className={usePresenceClass(isUser(record), record)}
    initials={getInitials(record?.collection, record?.name)}
    size={AVATAR_SIZE}
  />
)

/** The row of a list. */
export const PeopleItemView = ({
  className,
  record,
  isSelected,
  nullLabel,
  mark = isSelected && <SvgIcon icon="Check" />,
  onClick,
  onContextMenu,
}: PeopleItemFace & RowLook) => {
  // Only a record of the personnel collection can have a role line. For a team this is `false`,
  // and `PeopleItem_hasRole` stays off as well.
  const role = record?.collection === PERSONNEL_COLLECTION && record.role
  // `onContextMenu` gets the record added here, whereas `onClick` arrives with its model bound
  // already. The check mark is merely the default of `mark`: a caller that passes null gets no
  // mark even on a selected row.
  return (
    <ListItem
      className={clsx('PeopleItem', className)}
      title={record?.name}
      isCurrent={isSelected}
      onClick={onClick}
      onContextMenu={onContextMenu && ((event) => onContextMenu(event, record))}
    >
      <Row
        className={clsx(
          'double-line',
          role && 'PeopleItem_hasRole',
          isSelected && 'PeopleItem_selected',
        )}
        lead={<PeopleAvatar record={record} />}
        name={record?.name || (nullLabel && <I18nMessage message={nullLabel} />)}
        line={role}
        trail={mark}
      />
    </ListItem>
  )
}
