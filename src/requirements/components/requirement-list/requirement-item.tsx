/*
 * Draws the row of a file requirement, with buttons and swipe actions for handing files in, a drop
 * target, and signs of uploads under way. `supply` joins the row's props with an upload count and
 * a reason for waiting, both taken from the upload queue in `RequirementItem.dependencies`. Those
 * services must be in place before a row's stream is built, because they are read at that moment
 * and not looked up again. The view gives one `press` handler to both the buttons and the swipe
 * actions, so the two share their timers.
 */
import { clsx } from 'clsx'
import type { DragEvent, MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, map, Observable, of, switchMap } from 'rxjs'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { getItemTitle, useDraggable, useLatest, useTimer } from '~/core-components/helpers'
import { ListItem, Row } from '~/core-components/lists/rows'
import { Swipeout } from '~/core-components/lists/swipeout'
import { IconText } from '~/core-components/marks/icon-text'
import { Spinner } from '~/core-components/marks/spinner'
import { Unsent } from '~/core-components/marks/unsent'
import { GlobalEvents } from '~/core-utilities/misc'
import { unstoredReason$ } from '~/core-utilities/storage'
import { getDataTransferFiles } from '~/files/data-transfer-files'
import { getWaitingReason, PENDING, type PendingUploadRecord } from '~/files/uploads/pending-upload'
import type { Services } from '~/platform/services'
import type { FileRequirement } from '~/requirements/requirement-record'
import { streamed } from '~/state/components/streamed'
import { useStatusNote } from '~/tasks/components/status/status-note'
import type { TaskStatus } from '~/tasks/task-status'
import {
  type FileAction,
  FileActionButtons,
  type FileActionProps,
  type FileActionTexts,
  getFileActions,
  getSwipeoutRight,
  type RequirementHandler,
} from './file-actions'
import { RequirementStatus } from './requirement-status'
import { type UploadSources, watchUploadCount } from './upload-count'

/** Several taps in a row mean one. */
const BURST = 300

/**
 * Texts come from outside as props; the view falls back to empty strings for the two titles below.
 */
interface RequirementItemTexts extends FileActionTexts {
  uploadCountTitle?: string
  fileCountTitle?: string
}

export interface RequirementItemProps extends FileActionProps, RequirementItemTexts {
  model: FileRequirement
  className?: string
  itemClassName?: string
  enableSwipeout?: boolean
  /**
   * Only an explicit `false` turns a drop away. When the function is not given, files are
   * accepted.
   */
  isFileSelectEnabled?(status?: TaskStatus): boolean
  onClick: RequirementHandler
  onContextMenu: RequirementHandler
  /**
   * Called after the dropped files have been read, so some time may have passed since the drop
   * itself.
   */
  onFileSelect?(event: DragEvent, requirement: FileRequirement, files: File[]): unknown
  onFileSelectDenied?(event: DragEvent, requirement: FileRequirement): unknown
}

/** Lets files be dropped on a row. */
function useFileDrop(props: RequirementItemProps) {
  // The handler reads the props through this ref when a drop happens, so it works with the current
  // model and callbacks.
  const latest = useLatest(props)
  return useDraggable(async (event) => {
    // Taken before the wait below: if the row gets another model while the files are being read,
    // they still go to the requirement they were dropped on.
    const { model, isFileSelectEnabled, onFileSelect, onFileSelectDenied } = latest.current
    if (isFileSelectEnabled?.(model.status) === false) return onFileSelectDenied?.(event, model)
    const files = await getDataTransferFiles(event)
    return onFileSelect?.(event, model, files)
  })
}

/** Each of the row's buttons is heard once for a burst of taps. */
function useActions(props: RequirementItemProps) {
  const latest = useLatest(props)
  // One timer for each action name, so a tap on one button does not swallow a tap on another. A
  // new kind of action needs its entry here, since `timers[name]` is used without a check.
  const timers = { upload: useTimer(), photos: useTimer(), camera: useTimer(), video: useTimer() }
  return (event: MouseEvent, { name }: FileAction) => {
    // Has to happen at once and not in the timer's callback: by then the click would already have
    // reached the row and set off its own `onClick`.
    event.stopPropagation()
    timers[name].start(BURST, () => {
      // The action is looked up again by name, because the props may have changed since the tap.
      // If it is gone or disabled by now, nothing happens.
      const { model } = latest.current
      const action = getFileActions(model, latest.current).find((one) => one.name === name)
      if (action?.isEnabled) action.onClick?.(event, model)
    })
  }
}

interface RequirementItemFace extends RequirementItemProps {
  /** Files on their way to the requirement. */
  uploadCount: number
  /** Why none of them moves at present: a message key. */
  waitingReason?: string
}

const RequirementItemView = (props: RequirementItemFace) => {
  const { model, className, itemClassName, enableSwipeout, uploadCount, waitingReason } = props
  const { uploadCountTitle = '', fileCountTitle = '', onClick, onContextMenu } = props
  const { isDragging, handlers } = useFileDrop(props)
  const press = useActions(props)
  // While the whole queue of this requirement stands still, the reason is offered as a note; the
  // description shows only when there is no note.
  const note = useStatusNote(
    model,
    waitingReason && <Unsent message={waitingReason} params={model} />,
  )
  // Worked out once for both the swipe actions and the buttons, so they offer the same choices.
  const actions = getFileActions(model, props)
  // Without metrics the row shows 0 files.
  const fileCount = model.metrics?.fileUploadedCount ?? 0
  return (
    <ListItem
      className={itemClassName}
      bindParam={model}
      onClick={onClick as never}
      onContextMenu={onContextMenu as never}
    >
      <Swipeout
        autoClose
        className={clsx('Swipeout', 'RequirementItem', className)}
        disabled={!enableSwipeout}
        right={getSwipeoutRight(actions, press)}
      >
        <div {...handlers}>
          <Row
            className={clsx('double-line', isDragging && 'item-drop')}
            title={getItemTitle(model)}
            lead={
              <RequirementStatus
                model={model}
                title={uploadCount > 0 ? `${uploadCountTitle} ${uploadCount}` : undefined}
                busySign={uploadCount > 0 && !waitingReason && <Spinner name="spiral" />}
              />
            }
            name={model.name}
            line={note ?? model.description}
            count={
              <IconText icon="Folder" title={`${fileCountTitle} ${fileCount}`}>
                {fileCount}
              </IconText>
            }
            trail={
              <>
                <CommentIndicator chatId={model.id} collection={model.collection} />
                <FileActionButtons actions={actions} onPress={press} />
              </>
            }
          />
        </div>
      </Swipeout>
    </ListItem>
  )
}

/**
 * Turns the bus event into a stream of requirement ids. What `on` returns becomes the Observable's
 * teardown, so the inner arrow must keep returning it, or the listener could outlive the row.
 */
const watchFailures = (EventBus: Services['EventBus']) =>
  new Observable<string | undefined>((subscriber) =>
    EventBus.on<PendingUploadRecord>(GlobalEvents.FileUploadError, (_event, { modelId }) =>
      subscriber.next(modelId),
    ),
  )

/**
 * Needs both services. If either is absent the result is null, and `supply` keeps the upload count
 * at 0.
 */
function getSources(): UploadSources | null {
  const { PersistentUploaderService: queue, EventBus } = RequirementItem.dependencies
  return queue && EventBus
    ? {
        // Wrapped in an arrow because `watchUploadCount` takes the functions out of the object and
        // calls them bare; passing the method itself would lose its `this`.
        getTotalByKey: (id) => queue.getTotalByKey(id),
        size$: () => queue.size$(),
        failures$: watchFailures(EventBus),
      }
    : null
}

/**
 * Gives a reason only when the requirement has queued files and every one of them is pending. With
 * three files of which one is uploading the result is `undefined`, and the row shows its spinner;
 * with all three pending there is a reason and no spinner. The length check matters because
 * `every` is true for an empty list. `unstoredReason$` is joined only for its timing: each new
 * value makes the reason be worked out again. `switchMap` drops the queue of the former
 * requirement when the id changes.
 */
const watchWaitingReason = (id$: Observable<string>) => {
  // Only the queue is needed here, so a reason can be given even when there is no event bus.
  const { PersistentUploaderService: queue } = RequirementItem.dependencies
  if (!queue) return of(undefined)
  return id$.pipe(
    distinctUntilChanged(),
    switchMap((id) => combineLatest([queue.getByKey$(id), unstoredReason$])),
    map(([{ files }]) =>
      files.length > 0 && files.every((file) => file.uploadStatus === PENDING)
        ? getWaitingReason({
            isLocating: files.some((file) => file.isLocating),
            refusal: files.find((file) => file.refusal)?.refusal,
          })
        : undefined,
    ),
  )
}

/**
 * The first row appears once all three streams have a value; the `of(...)` fallbacks keep a
 * missing service from holding it back.
 */
const supply = (props$: Observable<RequirementItemProps>): Observable<RequirementItemFace> => {
  const sources = getSources()
  const requirement$ = props$.pipe(map(({ model }) => model))
  const uploadCount$ = sources ? watchUploadCount(requirement$, sources) : of(0)
  const waitingReason$ = watchWaitingReason(requirement$.pipe(map(({ id }) => id)))
  return combineLatest([props$, uploadCount$, waitingReason$]).pipe(
    map(([props, uploadCount, waitingReason]) => ({ ...props, uploadCount, waitingReason })),
  )
}

/**
 * What a task asks of files, with the ways to hand them in. The list translates its `messages` once, and
 * hands the texts to all rows.
 */
export const RequirementItem = Object.assign(streamed(supply)(RequirementItemView), {
  $inject: ['PersistentUploaderService', 'EventBus'] as const,
  dependencies: {} as Partial<Pick<Services, 'PersistentUploaderService' | 'EventBus'>>,
  messages: [
    { prop: 'uploadCountTitle', code: 'requirements.files.item.has.uploads.title' },
    { prop: 'fileCountTitle', code: 'requirements.files.item.file.title' },
    { prop: 'filesHeaderLabel', code: 'requirements.files.header.label' },
    { prop: 'photosHeaderLabel', code: 'fulfillments.photos.header.label' },
  ] as const,
  messageProps: [
    'uploadCountTitle',
    'fileCountTitle',
    'filesHeaderLabel',
    'photosHeaderLabel',
  ] as const,
})
