import { clsx } from 'clsx'
import type { ComponentProps, ReactNode } from 'react'
import { ListItem, type ListItemProps, ProgressBar } from '~/core-components/lists/rows'
import './upload-tile.css'

interface UploadTileProps<Param>
  extends Pick<ListItemProps<Param>, 'className' | 'bindParam' | 'onClick'>,
    Pick<ComponentProps<typeof ProgressBar>, 'progress' | 'isIndefinite'> {
  /** Where the file is on its way, in words. */
  title: string
  picture: ReactNode
  caption?: ReactNode
  /** Until then it waits, and shows no bar. */
  isUploading?: boolean
}

/** A file that the server does not have yet. */
export const UploadTile = <Param,>({
  className,
  bindParam,
  onClick,
  title,
  picture,
  caption,
  isUploading,
  progress,
  isIndefinite,
}: UploadTileProps<Param>) => (
  <ListItem className={clsx('tile', className)} bindParam={bindParam} onClick={onClick}>
    <div className="tile-head">
      <span className="tile-status">{title}</span>
    </div>
    <div className="tile-picture">
      {picture}
      {isUploading && (
        <div className="tile-veil">
          <ProgressBar progress={progress} isIndefinite={isIndefinite} />
        </div>
      )}
    </div>
    {caption && <p className="tile-caption">{caption}</p>}
  </ListItem>
)
