import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { ListItem, type ListItemProps } from '~/core-components/lists/rows'
import { Icon } from '~/core-components/marks/icons'
import { StatusMark } from '~/core-components/marks/statuses'

interface GalleryTileProps<Param>
  extends Pick<
    ListItemProps<Param>,
    'className' | 'title' | 'bindParam' | 'onClick' | 'onContextMenu'
  > {
  /** Its chat: a `CommentIndicator`. */
  chat?: ReactNode
  /** Of the file, such as "submitted". */
  status: string
  optionsTitle: string
  /** An image, or the sign of the file's type. */
  picture: ReactNode
  isOpening?: boolean
  /** It no longer counts. */
  isArchived?: boolean
  caption?: ReactNode
  /** Two `ReviewButton`s, the one that rejects first. */
  review?: ReactNode
}

/** A file in a gallery. Its picture opens it; the options button does what a long press does. */
export const GalleryTile = <Param,>({
  className,
  title,
  bindParam,
  onClick,
  onContextMenu,
  chat,
  status,
  optionsTitle,
  picture,
  isOpening,
  isArchived,
  caption,
  review,
}: GalleryTileProps<Param>) => (
  <div className={clsx('tile', isArchived && 'tile-archived', className)}>
    <div className="tile-head">
      {chat}
      <span className="tile-status">
        <StatusMark status={status} />
        {status}
      </span>
      <IconButton icon="More" title={optionsTitle} bindParam={bindParam} onClick={onContextMenu} />
    </div>
    <ListItem
      className="tile-picture"
      title={title}
      bindParam={bindParam}
      onClick={onClick}
      onContextMenu={onContextMenu}
    >
      {picture}
      {isOpening && (
        <span className="tile-veil">
          <Icon icon="ion-load-c" />
        </span>
      )}
    </ListItem>
    {caption && <p className="tile-caption">{caption}</p>}
    {review && <div className="tile-review">{review}</div>}
  </div>
)
