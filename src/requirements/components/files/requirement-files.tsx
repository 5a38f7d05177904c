/*
 * Builds the two pages with the files handed in for a requirement, one for project tasks and one
 * for asset tasks, from the same view. `buildFilesPage` joins the host's props with the route, the
 * requirement, the breadcrumbs and the pending uploads, and the list container wrapped inside adds
 * the fulfillments. The view first takes out the uploads that the list shows or has shown, then
 * uses what is left for the cards, the banner and the pictures to look through. The handlers of
 * the cards stay the same and read the newest props when an event comes.
 */
import { type DragEvent, useState } from 'react'
import { combineLatest, map } from 'rxjs'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { useLatest, useTimer } from '~/core-components/helpers'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { getDataTransferFiles } from '~/files/data-transfer-files'
import { fileIsImage } from '~/files/file-kinds'
import type { PendingUploadRecord, PendingUploadsResult } from '~/files/uploads/pending-upload'
import type { ViewedFile } from '~/files/viewer/image-order'
import { RequirementNavigationBar } from '~/requirements/components/requirement-navigation-bar'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FileRequirement, FulfillmentRecord } from '~/requirements/requirement-record'
import { assetReqFilesList, projectReqFilesList } from '~/requirements/store/file-lists'
import { updateFileDialogs } from '~/requirements/store/requirement-dialogs'
import { buildPropsByCollection, getWayBack } from '~/requirements/store/requirement-props'
import { fuse, type PropStream } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { TaskType } from '~/tasks/task-type'
import { AddAction, type FilesBannerProps, NextStep, RequirementViewBanner } from './files-banner'
import { FileFulfillmentList, type FileFulfillmentListProps } from './fulfillment-list'
import { findPictures, useUnlisted, watchPendingFiles } from './pending-files'
import { getUploadQueue } from './upload-queue'

/** A burst of taps asks for one try, after as many ms. */
const RETRY_DELAY = 300

/** What the controller of the page knows of the member's rights, and can do. */
export interface FilesHost
  extends Omit<
    FilesBannerProps,
    'requirement' | 'uploadingStatus' | 'onClickEdit' | 'onRetryUploads'
  > {
  /**
   * While this is set, a click on a fulfillment opens nothing.
   */
  openingFileId?: string | number | null
  onDropFile(files: File[]): unknown
  onClickOptions(): unknown
  onItemContextMenu(event: unknown, fulfillment: FulfillmentRecord): unknown
  onClickUpload(upload: PendingUploadRecord): unknown
  onOpenPreviewer(file: ViewedFile, files: ViewedFile[]): unknown
}

interface FilesPage extends FilesHost, Pick<FilesBannerProps, 'onClickEdit' | 'onRetryUploads'> {
  /** Of the route: whose files they are. */
  parentId: string
  collection: string
  requirement: FileRequirement | null
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  /**
   * As `supply` emits them, these may overlap with the list; the view replaces `files` before it
   * passes them on.
   */
  uploads: PendingUploadsResult
  onGoBack(): void
}

/**
 * The first part comes from `supply`, the second from the list container.
 */
type FilesFace = FilesPage & ListProps<ListItem<FulfillmentRecord>>

/** All pictures that can be looked at, in the order in which they stand. */
const getImages = ({ list, uploads }: FilesFace): ViewedFile[] => [
  ...list.flatMap(({ currentFileAsset }) => currentFileAsset?.file ?? []).filter(fileIsImage),
  ...findPictures(uploads.files, getUploadQueue()),
]

/** The same functions for as long as the page lives, so that only a card that has changed is drawn. */
function useCardHandlers(props: FilesFace) {
  const latest = useLatest(props)
  // The initializer runs once for each mounted page, which keeps the functions identical between
  // draws. For that reason they must read `latest.current` inside, at the time of the event: a
  // value taken from `props` here would stay that of the first draw.
  const [handlers] = useState<
    Pick<FileFulfillmentListProps, 'onClickItem' | 'onItemContextMenu' | 'onClickUpload'>
  >(() => ({
    // The pictures are gathered only on a click, as that walks the whole list and asks the queue
    // about each pending picture. A fulfillment without a file opens nothing, but its event is
    // stopped all the same.
    onClickItem(event, fulfillment) {
      event.stopPropagation()
      const { openingFileId, onOpenPreviewer } = latest.current
      const file = fulfillment?.currentFileAsset?.file
      if (file && !openingFileId) onOpenPreviewer(file, getImages(latest.current))
    },
    onItemContextMenu(event, fulfillment) {
      event.stopPropagation()
      if (fulfillment) latest.current.onItemContextMenu(event, fulfillment)
    },
    onClickUpload(event, upload) {
      event.stopPropagation()
      if (upload) latest.current.onClickUpload(upload)
    },
  }))
  return handlers
}

const RequirementViewFilesView = (face: FilesFace) => {
  const { collection, requirement, list, mode, onLoadMore, openingFileId } = face
  // Only `files` is filtered; `meta` stays as the queue reported it. With uploads for the places A
  // and B, and A in the list, just B gets a card, while the banner's status still speaks for both.
  const uploads = { ...face.uploads, files: useUnlisted(face.uploads.files, list) }
  // The handlers need these props and not `face`: with the unfiltered uploads, a picture that is
  // already listed could appear twice in the previewer.
  const props = { ...face, uploads }
  const cardHandlers = useCardHandlers(props)
  const retry = useTimer()
  const banner = {
    ...props,
    uploadingStatus: uploads.meta,
    // Must stand after the spread, which brings the undelayed handler of the same name. The header
    // and the banner share this object and so the one timer.
    onRetryUploads: (event: Parameters<typeof props.onRetryUploads>[0]) =>
      retry.start(RETRY_DELAY, () => props.onRetryUploads(event)),
  }
  // The files are read asynchronously, so `onDropFile` is called later, and it is the one from the
  // draw in which the drop was bound.
  const drop = async (event: DragEvent) => props.onDropFile(await getDataTransferFiles(event))
  return (
    <ProjectLayout
      className="RequirementViewFiles"
      title={<I18nMessage message="requirements.views.files.title" />}
      breadcrumbPath={props.breadcrumbPath}
      showBackButton
      onGoBack={props.onGoBack}
      headerRightContent={
        <>
          <NextStep {...banner} className="wide-only" />
          <AddAction
            canAddFile={props.canAddFile}
            onDisabledAttempt={props.onDisabledAttempt}
            className="button button-primary button-floating"
            icon="Camera"
            label="requirements.files.buttons.camera.label"
            onClick={props.onOpenCamera}
          />
          <OptionsButton onClick={props.onClickOptions} />
        </>
      }
      navBarContent={<RequirementNavigationBar collection={collection} />}
      bannerContent={<RequirementViewBanner {...banner} />}
      useDnD
      isDraggingPanelClassName="files-over"
      onDrop={drop}
      mode={mode}
      onLoadMore={onLoadMore}
    >
      <FileFulfillmentList
        {...cardHandlers}
        list={list}
        uploading={uploads.files}
        requirement={requirement}
        openingFileId={openingFileId}
        mode={mode}
      />
    </ProjectLayout>
  )
}

/**
 * Called while the module loads, not while drawing: a component type made anew with each draw
 * would be mounted again and lose its state, such as the places that `useUnlisted` remembers.
 */
const buildFilesPage = (
  collection: string,
  { reduxList, componentOptions }: typeof projectReqFilesList,
  taskType: TaskType,
) => {
  // Works in two steps: the outer call prepares what depends on the store alone, and the function
  // it returns joins that with the host's props.
  const supply: PropStream<FilesHost, FilesPage> = (state$, dispatch) => {
    const queue = getUploadQueue()
    const { taskStates, stateParams$, requirement$, breadcrumbPath$ } = buildPropsByCollection(
      collection,
      state$,
    )
    // Only the id is passed on, and repeats of it are skipped there. A requirement that changes
    // but keeps its id therefore doesn't restart the watching, which would forget the files that
    // are just arriving.
    const uploads$ = watchPendingFiles(requirement$.pipe(map((one) => one?.id)), queue)
    const { showModal } = updateFileDialogs[taskType].actions
    // The page gets nothing until all five streams have a value. The pending files help by
    // answering with an empty result while there is no id, instead of staying silent.
    return (host$) =>
      combineLatest([host$, stateParams$, requirement$, breadcrumbPath$, uploads$]).pipe(
        map(([host, { requirementId }, item, breadcrumbPath, uploads]) => {
          // Turns undefined into null, the one empty value that the page's type allows. The cast
          // itself checks nothing at run time.
          const requirement = (item ?? null) as FileRequirement | null
          return {
            ...host,
            parentId: String(requirementId),
            collection,
            requirement,
            breadcrumbPath,
            uploads,
            onGoBack: () => void dispatch(getWayBack(requirement, taskStates)),
            // Before the requirement is known the click is still stopped, but no dialog opens.
            onClickEdit(event) {
              event.stopPropagation()
              if (requirement) dispatch(showModal({ model: requirement }))
            },
            // `tryUploads` is optional: where the service has none, the call does nothing.
            onRetryUploads: () => void queue.tryUploads?.(),
          }
        }),
      )
  }
  const FilesView = ReduxListStreamedContainer(
    RequirementViewFilesView,
    reduxList,
    componentOptions,
  )
  // The order of wrapping matters: `supply` is outermost, so its props, `parentId` among them,
  // reach the list container first and the view after it.
  return fuse(supply)(FilesView)
}

// What was handed in for one requirement.

export const ProjectRequirementViewFiles = buildFilesPage(
  FILE_REQUIREMENT_COLLECTION,
  projectReqFilesList,
  TaskType.PROJECT,
)
/**
 * The task type picks the edit dialog, the collection picks the streams of the requirement, and
 * the third argument picks the list.
 */
export const AssetRequirementViewFiles = buildFilesPage(
  ASSET_FILE_REQUIREMENT_COLLECTION,
  assetReqFilesList,
  TaskType.ASSET,
)
