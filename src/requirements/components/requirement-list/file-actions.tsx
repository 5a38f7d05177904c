import type { MouseEvent } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import type { SwipeButton } from '~/core-components/lists/swipeout'
import type { SvgIconName } from '~/core-components/marks/icons'
import { I18nMessage } from '~/core-utilities/i18n'
import type { FileRequirement, RequirementRecord } from '~/requirements/requirement-record'
import { FILE_WAYS, type FileWay } from '~/requirements/uploads/file-ways'
import type { TaskStatus } from '~/tasks/task-status'

export type RequirementHandler = (event: MouseEvent, requirement: RequirementRecord) => unknown
type IsEnabled = (status?: TaskStatus) => boolean

/** The ways to hand in a file that the device and the kind of task offer. */
export interface FileActionProps {
  showUploadButton?: boolean
  showIOSUpButton?: boolean
  showCameraButton?: boolean
  showVideoButton?: boolean
  isUploadButtonEnabled?: IsEnabled
  isUpIOSButtonEnabled?: IsEnabled
  isCameraButtonEnabled?: IsEnabled
  isVideoButtonEnabled?: IsEnabled
  onUploadButtonClick?: RequirementHandler
  onUpIOSButtonClick?: RequirementHandler
  onCameraButtonClick?: RequirementHandler
  onVideoButtonClick?: RequirementHandler
}

export interface FileActionTexts {
  filesHeaderLabel?: string
  photosHeaderLabel?: string
}

export interface FileAction {
  name: FileWay
  icon: SvgIconName
  title: string | undefined
  isEnabled: boolean
  onClick: RequirementHandler | undefined
}

const isAllowed = (isEnabled: IsEnabled | undefined, { status }: FileRequirement) =>
  isEnabled?.(status) ?? true

/** What a requirement offers now, in the order of its buttons. */
export function getFileActions(
  requirement: FileRequirement,
  { filesHeaderLabel, photosHeaderLabel, ...props }: FileActionProps & FileActionTexts,
): FileAction[] {
  const actions: (FileAction | false | undefined)[] = [
    props.showUploadButton && {
      name: 'upload',
      icon: 'Upload',
      title: filesHeaderLabel,
      isEnabled: isAllowed(props.isUploadButtonEnabled, requirement),
      onClick: props.onUploadButtonClick,
    },
    props.showIOSUpButton && {
      name: 'photos',
      icon: 'Image',
      title: filesHeaderLabel,
      isEnabled: isAllowed(props.isUpIOSButtonEnabled, requirement),
      onClick: props.onUpIOSButtonClick,
    },
    props.showCameraButton && {
      name: 'camera',
      icon: 'Camera',
      title: photosHeaderLabel,
      isEnabled: isAllowed(props.isCameraButtonEnabled, requirement),
      onClick: props.onCameraButtonClick,
    },
    props.showVideoButton && {
      name: 'video',
      icon: 'Video',
      title: photosHeaderLabel,
      isEnabled: isAllowed(props.isVideoButtonEnabled, requirement),
      onClick: props.onVideoButtonClick,
    },
  ]
  return actions.filter((action) => action !== false && action !== undefined)
}

/** The same for all requirements of a list. */
export const countFileWays = (props: FileActionProps) =>
  [
    props.showUploadButton,
    props.showIOSUpButton,
    props.showCameraButton,
    props.showVideoButton,
  ].filter(Boolean).length

type Press = (event: MouseEvent, action: FileAction) => void

/** Taps on what is drawn as disabled do nothing, but they do not open the row either. */
export const FileActionButtons = ({
  actions,
  onPress,
}: {
  actions: readonly FileAction[]
  onPress: Press
}) =>
  actions.map((action) => (
    <IconButton
      key={action.name}
      isFramed
      className={`RequirementItem__action RequirementItem__action_${action.name}`}
      icon={action.icon}
      title={action.title}
      aria-disabled={!action.isEnabled}
      onClick={(event) => onPress(event, action)}
    />
  ))

export const getSwipeoutRight = (actions: readonly FileAction[], onPress: Press): SwipeButton[] =>
  actions.map((action) => ({
    icon: action.icon,
    text: <I18nMessage message={FILE_WAYS[action.name].label} />,
    className: `RequirementItem__swipe${action.isEnabled ? '' : ' RequirementItem__swipe_disabled'}`,
    onClick: (event) => onPress(event, action),
  }))
