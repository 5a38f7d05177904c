/*
 * Draws a record in its compact form: an avatar, a check mark if it is selected, and the name. The
 * same content and face go into a `ListItem` or a plain `div`, depending on whether a click
 * handler came along.
 */
import { clsx } from 'clsx'
import { ListItem } from '~/core-components/lists/rows'
import { RecordAvatar } from '~/core-components/marks/avatars'
import { SvgIcon } from '~/core-components/marks/icons'
import { I18nMessage } from '~/core-utilities/i18n'
import { getInitials } from './initials'
import type { PeopleItemFace, SimpleLook } from './people-item'
import './people-item.css'

const AVATAR_SIZE = 29

/** A name beside a small avatar. It can be pressed where it has a handler. */
export const PeopleItemViewSimple = ({
  className,
  record,
  isSelected,
  nullLabel,
  showName = true,
  rtl,
  avatarImageWidth = AVATAR_SIZE,
  onClick,
}: PeopleItemFace & SimpleLook) => {
  // An empty name counts as none, so `nullLabel` steps in; with neither, no span is drawn.
  const name = record?.name || (nullLabel && <I18nMessage message={nullLabel} />)
  const content = (
    <>
      <RecordAvatar
        model={record}
        initials={getInitials(record?.collection, record?.name)}
        size={avatarImageWidth}
      />
      {isSelected && <SvgIcon icon="Check" />}
      {name && <span className={showName ? 'SimplePeopleItem__name' : 'ears-only'}>{name}</span>}
    </>
  )
  // With `showName` false the name stays in the markup as `ears-only`, and the direction class
  // falls away.
  const face = {
    className: clsx(
      'SimplePeopleItem',
      showName && (rtl ? 'SimplePeopleItem_rtl' : 'SimplePeopleItem_ltr'),
      className,
    ),
    title: record?.name,
  }
  return onClick ? (
    <ListItem {...face} onClick={onClick}>
      {content}
    </ListItem>
  ) : (
    <div {...face}>{content}</div>
  )
}
