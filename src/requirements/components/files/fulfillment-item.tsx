/*
 * Draws the tile of a handed-in file, with buttons to reject or approve it. The view puts a status
 * sent from this device before the one in the record, and `Review` makes the two buttons from it.
 * A press runs through `useReview`, which sends the command and moves that button from start to
 * working, to its result and back to start. The texts arrive translated as props named in
 * `messages`.
 */
import { type MouseEvent, memo, useState } from 'react'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { ButtonState } from '~/core-components/enums'
import { useTimer } from '~/core-components/helpers'
import { GalleryTile, ReviewButton } from '~/core-components/lists/gallery'
import type { ListItemProps } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { truncateName } from '~/core-utilities/file-names'
import { Image } from '~/files/components/image-container'
import { fileIsImage } from '~/files/file-kinds'
import { toggleReview } from '~/requirements/file-review'
import { buildLogger } from '~/requirements/logger'
import type {
  FileAssetRecord,
  FileAssetStatus,
  FulfillmentRecord,
} from '~/requirements/requirement-record'
import { useStatusNote } from '~/tasks/components/status/status-note'
import { identify, useSendStatus } from '~/tasks/components/status/use-send-status'
import { useSentStatus } from '~/tasks/components/status/use-sent-status'

/**
 * Limits the name in the caption; the tile's `title` keeps it whole.
 */
const LONGEST_NAME = 12
/** In px. */
const PICTURE_SIZE = 320
/** How long a button shows what came of its command, in ms. */
const RESULT_TIME = 750

const logger = buildLogger('components')

const { START, WORKING, SUCCESS, ERROR } = ButtonState

/**
 * `Review` puts these names together again from a verdict's `word`, as in 'reject' + 'StartLabel',
 * so a prop renamed here must still fit that pattern.
 */
const messages = [
  { prop: 'rejectActiveLabel', code: 'requirement.reject.active.label' },
  { prop: 'rejectStartLabel', code: 'requirement.reject.start.label' },
  { prop: 'rejectSuccessLabel', code: 'requirement.reject.success.label' },
  { prop: 'rejectRevertLabel', code: 'requirement.reject.revert.label' },
  { prop: 'approveActiveLabel', code: 'requirement.approve.active.label' },
  { prop: 'approveStartLabel', code: 'requirement.approve.start.label' },
  { prop: 'approveSuccessLabel', code: 'requirement.approve.success.label' },
  { prop: 'approveRevertLabel', code: 'requirement.approve.revert.label' },
  { prop: 'optionsTitle', code: 'fulfillments.files.selected.context.title' },
] as const

/**
 * Follows from `messages`, so an entry added there becomes a required prop of the tile.
 */
type Texts = Record<(typeof messages)[number]['prop'], string>

type FulfillmentHandler = NonNullable<ListItemProps<FulfillmentRecord>['onClick']>

interface FulfillmentItemProps extends Texts {
  model: FulfillmentRecord
  className?: string
  /** Of the requirement. */
  name: string
  /** The ids of its project and asset, which no file names. */
  prj?: string
  ast?: string
  isOpening: boolean
  onClick: FulfillmentHandler
  onContextMenu: FulfillmentHandler
}

type Verdict = 'approved' | 'rejected'

/** In the order of their buttons, each with the beginning of its texts' names. */
const VERDICTS = [
  { verdict: 'rejected', other: 'approved', word: 'reject' },
  { verdict: 'approved', other: 'rejected', word: 'approve' },
] as const

/** Sends what somebody thinks of a file. A card that leaves the screen lets its command finish. */
function useReview({ asset, name, status }: Pick<ReviewProps, 'asset' | 'name' | 'status'>) {
  // Kept per verdict, so that one button can show its progress while `Review` holds the other back
  // until this one is at START again.
  const [modes, setModes] = useState<Record<Verdict, ButtonState>>({
    approved: START,
    rejected: START,
  })
  const timers = { approved: useTimer(), rejected: useTimer() }
  const send = useSendStatus()

  const review = async (event: MouseEvent, verdict: Verdict) => {
    // Keeps the press from bubbling up to the tile, which has a click handler of its own.
    event.stopPropagation()
    // The updater form matters after the `await`: it changes this verdict's mode in the latest
    // state instead of restoring the other one from an old render.
    const setMode = (mode: ButtonState) => setModes((others) => ({ ...others, [verdict]: mode }))
    setMode(WORKING)
    try {
      // Starts from the status on the screen, which may be newer than the record's. With
      // 'approved' shown, pressing approve takes it back to 'submitted'; if `toggleReview` has no
      // answer, the verdict itself is sent.
      const next = toggleReview({ ...asset, status }, verdict) ?? verdict
      const isSent = await send({ ...identify({ ...asset, name }), seen: status, next })
      // Nothing went out, so the button goes back at once, with neither success nor error to show
      // and no timer to start.
      if (!isSent) return setMode(START)
      setMode(SUCCESS)
    } catch (err) {
      logger.warn({ err }, `A file was not ${verdict}`)
      setMode(ERROR)
    }
    // Runs after success and failure alike: the result stays for 750 ms, then the button is at
    // START and the other one is no longer held back.
    timers[verdict].start(RESULT_TIME, () => setMode(START))
  }
  return { modes, review }
}

interface ReviewProps extends Texts {
  /**
   * The project and asset ids travel with the file because `useReview` hands the whole object to
   * `identify`.
   */
  asset: FileAssetRecord & Pick<FulfillmentItemProps, 'prj' | 'ast'>
  name: string
  /** Also one that the file does not show yet: it can be taken back as well. */
  status?: FileAssetStatus
}

/** Also for a status that the file does not show yet. */
const mayGive = (
  verdict: Verdict,
  { isArchived, validStatuses = [] }: FileAssetRecord,
  status?: FileAssetStatus,
) => !isArchived && status !== 'archived' && validStatuses.includes(verdict)

const Review = ({ asset, name, status, ...texts }: ReviewProps) => {
  const { modes, review } = useReview({ asset, name, status })
  // A button is off when its verdict is not among `validStatuses`, when the file is archived, or
  // while the other button is busy or still shows a result. If approving is at WORKING, rejecting
  // has to wait.
  return VERDICTS.map(({ verdict, other, word }) => (
    <ReviewButton
      // Another file, or another status of it, is not what the first press was about.
      key={`${word} ${asset.id} ${status}`}
      verdict={verdict}
      isActive={status === verdict}
      mode={modes[verdict]}
      disabled={!mayGive(verdict, asset, status) || modes[other] !== START}
      startLabel={texts[`${word}StartLabel`]}
      activeLabel={texts[`${word}ActiveLabel`]}
      revertLabel={texts[`${word}RevertLabel`]}
      successLabel={texts[`${word}SuccessLabel`]}
      onSelect={(event) => review(event, verdict)}
    />
  ))
}

/**
 * A verdict already given keeps the buttons in view even when neither can be pressed: 'approved'
 * with no `validStatuses` shows both disabled, whereas 'submitted' with none shows no buttons.
 */
const hasReview = (asset: FileAssetRecord) =>
  VERDICTS.some(({ verdict }) => asset.status === verdict || mayGive(verdict, asset, asset.status))

/**
 * It is exported inside `memo`, which compares props shallowly: a changed record has to arrive as
 * a new `model` object, or the tile is not drawn again for it.
 */
const FileFulfillmentItemView = ({
  model,
  className,
  name,
  prj,
  ast,
  isOpening,
  onClick,
  onContextMenu,
  optionsTitle,
  ...texts
}: FulfillmentItemProps) => {
  const asset = model.currentFileAsset
  // The hooks here run before the early return below, and with a missing asset too, since React
  // needs the same hooks in the same order at each render.
  const sent = useSentStatus(asset, asset?.status ?? null)
  // What was sent wins over the record: a 'submitted' file with 'approved' on its way already
  // shows 'approved'.
  const shown = sent?.next ?? asset?.status
  // While the command is moving, `Review` still gets the record's status, so the keys of its
  // buttons stay the same and the pressed one can show its progress. Afterwards it gets the shown
  // status, and the new keys mount fresh buttons.
  const isOnItsWay = sent?.state === 'moving'
  const statusNote = useStatusNote(asset)
  const file = asset?.file
  if (!asset || !file) return null
  // Serves twice: as the picture of a file that is no image, and as the fallback of one that is.
  const typeSign = <SvgIcon isFile filename={file.name ?? ''} />
  const date = isMoment(asset.dateCreated) ? formatAs.fileMoment(asset.dateCreated) : ''
  // A status note replaces the whole caption, name and date included. For the review, `model` is
  // spread before `asset`, so the file's own `id` and `collection` win while fields such as `tsk`
  // remain from the place it fills.
  return (
    <GalleryTile
      className={className}
      title={name}
      bindParam={model}
      onClick={onClick}
      onContextMenu={onContextMenu}
      chat={<CommentIndicator chatId={asset.id} collection={asset.collection} />}
      status={shown ?? ''}
      optionsTitle={optionsTitle}
      isArchived={asset.isArchived}
      isOpening={isOpening}
      picture={
        fileIsImage(file) ? (
          <Image
            crop
            url={file.url}
            targetWidth={PICTURE_SIZE}
            targetHeight={PICTURE_SIZE}
            fallback={typeSign}
          />
        ) : (
          typeSign
        )
      }
      caption={
        statusNote ?? (
          <>
            <bdi>{truncateName(name, LONGEST_NAME)}</bdi> {model.ord} — {date}
          </>
        )
      }
      review={
        hasReview(asset) && (
          <Review
            // With what it is part of.
            asset={{ ...model, ...asset, prj, ast }}
            name={`${name} ${model.ord ?? ''}`}
            status={isOnItsWay ? asset.status : (shown as FileAssetStatus)}
            optionsTitle={optionsTitle}
            {...texts}
          />
        )
      }
    />
  )
}

/** A file that was handed in, and what is said of it. The list translates its `messages` for all. */
export const FileFulfillmentItem = Object.assign(memo(FileFulfillmentItemView), {
  messages,
  messageProps: messages.map(({ prop }) => prop),
})
