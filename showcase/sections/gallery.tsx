/*
 * Shows gallery tiles for files in different review states, followed by tiles for uploads. Each
 * Sample lists only what differs from an ordinary file, and Tile turns it into the picture, the
 * chat mark and the pair of review buttons that GalleryTile takes as elements. Presses lead
 * nowhere, so the states stay as the samples set them.
 */
import { ButtonState, ViewMode } from '~/core-components/enums'
import { GalleryTile, ReviewButton, UploadTile } from '~/core-components/lists/gallery'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { SvgIcon } from '~/core-components/marks/icons'
import samplePicture from '../sample-picture.svg'
import type { Section } from '../section'

/**
 * One element is reused in many tiles; React elements are immutable descriptions, so each use
 * still gets its own image.
 */
const picture = <img src={samplePicture} alt="" />
const press = () => undefined

interface Sample {
  status: string
  hasComments?: boolean
  hasUnread?: boolean
  isArchived?: boolean
  isOpening?: boolean
  isDocument?: boolean
  mode?: ButtonState
}

/**
 * The JSON text of each entry is its React key, so two identical samples would clash.
 */
const samples: Sample[] = [
  { status: 'submitted' },
  { status: 'approved', hasComments: true },
  { status: 'rejected', hasComments: true, hasUnread: true },
  { status: 'approved', isArchived: true },
  { status: 'submitted', isDocument: true },
  { status: 'submitted', isOpening: true },
  { status: 'submitted', mode: ButtonState.WORKING },
  { status: 'submitted', mode: ButtonState.ERROR },
]

/**
 * The mode belongs to the Approve button alone. Reject stays at START and is disabled while the
 * mode is anything else, so with WORKING one verdict is under way and the other can't be chosen.
 * Archiving disables both. What is left in tile, isArchived and isOpening, goes on to GalleryTile.
 */
const Tile = ({ status, hasComments, hasUnread, isDocument, mode = 0, ...tile }: Sample) => (
  <GalleryTile
    {...tile}
    status={status}
    optionsTitle="Options"
    picture={isDocument ? <SvgIcon isFile filename="pull-test.pdf" /> : picture}
    caption="Photos of e… 1 — 3/5/2026 9:12 AM"
    chat={
      <CommentIndicatorView
        mode={ViewMode.SUCCESS}
        hasComments={hasComments}
        hasUnread={hasUnread}
      />
    }
    review={
      <>
        <ReviewButton
          verdict="rejected"
          isActive={status === 'rejected'}
          mode={ButtonState.START}
          disabled={tile.isArchived || mode !== ButtonState.START}
          startLabel="Reject"
          activeLabel="Rejected"
          revertLabel="Un-Reject"
          successLabel="Rejected!"
          onSelect={press}
        />
        <ReviewButton
          verdict="approved"
          isActive={status === 'approved'}
          mode={mode}
          disabled={tile.isArchived}
          startLabel="Approve"
          activeLabel="Approved"
          revertLabel="Un-Approve"
          successLabel="Approved!"
          onSelect={press}
        />
      </>
    }
    onClick={press}
    onContextMenu={press}
  />
)

export const section: Section = {
  name: 'Gallery',
  group: 'Components',
  // The upload tiles go from waiting through a known progress of 64 and an indefinite one to 100,
  // where the title changes to "Finishing Upload". The last tile sits in a files-over container to
  // show the look during a drag.
  render: () => (
    <>
      <div className="gallery">
        {samples.map((sample) => (
          <Tile key={JSON.stringify(sample)} {...sample} />
        ))}
        <UploadTile
          title="Pending Upload"
          picture={picture}
          caption="Waits on this device"
          onClick={press}
        />
        <UploadTile title="Uploading" picture={picture} isUploading progress={64} />
        <UploadTile title="Uploading" picture={picture} isUploading isIndefinite />
        <UploadTile title="Finishing Upload" picture={picture} isUploading progress={100} />
      </div>
      <h3 className="Showcase__caption">While files are dragged over it</h3>
      <div className="padding files-over">
        <UploadTile title="Pending Upload" picture={picture} />
      </div>
    </>
  ),
}
