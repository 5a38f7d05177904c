/*
 * Draws the head of a file requirement, with its file counts and the buttons to move it on, add
 * files or download them. `RequirementViewBanner` hands its props down: an add button appears if
 * its handler was given, and without permission its press goes to `onDisabledAttempt`. In a phone
 * build with uploads pending, the retry button takes the place of the status button.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import type { SvgIconName } from '~/core-components/marks/icons'
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import { I18nMessage } from '~/core-utilities/i18n'
import type { PendingUploadsResult } from '~/files/uploads/pending-upload'
import type { MessageKey } from '~/i18n/en'
import { RequirementHead } from '~/requirements/components/requirement-head'
import type { FileRequirement } from '~/requirements/requirement-record'
import { QuickStatusButton } from '~/tasks/components/status/quick-status-button'
import { statusOf } from '~/tasks/components/status/status-selector'
import './files-banner.css'

type ClickHandler = (event: MouseEvent) => void

export interface FilesBannerProps {
  requirement?: FileRequirement | null
  /**
   * While `hasPending` or `hasInProgress` is set, the status button is disabled, so the
   * requirement cannot be moved on from here before its files are through.
   */
  uploadingStatus: PendingUploadsResult['meta']
  /**
   * Left out, it counts as false: the add buttons are then disabled in a web build, and elsewhere
   * lead to `onDisabledAttempt`.
   */
  canAddFile?: boolean
  canDownloadFiles?: boolean
  onClickEdit: ClickHandler
  /** Tells why nothing can be added. */
  onDisabledAttempt: ClickHandler
  onDownloadAllFiles: ClickHandler
  /**
   * Reached from the retry button alone, so a web build does not call it from this banner.
   */
  onRetryUploads: ClickHandler
  // The ways to add a file are there where the device has them.
  onOpenFilePicker?: ClickHandler
  onOpenIOSFilePicker?: ClickHandler
  /**
   * The banner looks at whether this is given but has no button for it: with a camera the upload
   * button loses its 'button-primary' look.
   */
  onOpenCamera?: ClickHandler
  onOpenVideo?: ClickHandler
}

interface ActionProps {
  className?: string
  icon: SvgIconName
  label: MessageKey
  disabled?: boolean
  onClick: ClickHandler
}

/**
 * A `className` that is passed in replaces the default instead of adding to it, so callers repeat
 * 'button button-small' when they want more.
 */
const Action = ({ className = 'button button-small', label, ...button }: ActionProps) => (
  <Button {...button} className={className} label={<I18nMessage message={label} />} />
)

/**
 * `onClick` is optional here, unlike in `ActionProps`: a missing handler means that the device
 * lacks this way of adding, and `AddAction` then draws nothing.
 */
type AddActionProps = Pick<FilesBannerProps, 'canAddFile' | 'onDisabledAttempt'> &
  Pick<ActionProps, 'className' | 'icon' | 'label'> & { onClick?: ClickHandler }

/** On a phone it can be pressed always, as there is no other way to tell what is wrong. */
export const AddAction = ({
  canAddFile = false,
  onDisabledAttempt,
  onClick,
  ...action
}: AddActionProps) =>
  onClick && (
    <Action
      {...action}
      disabled={!canAddFile && isWebBuild()}
      onClick={canAddFile ? onClick : onDisabledAttempt}
    />
  )

/**
 * With `hasPending` set, a phone build gets the retry button, while a web build keeps the status
 * button, disabled. With `hasInProgress` alone, both get the disabled status button.
 */
const canRetry = ({ hasPending }: PendingUploadsResult['meta']) => isPhoneBuild() && hasPending

/** The next status, or another try for what could not be sent. */
export const NextStep = ({
  className,
  requirement,
  uploadingStatus,
  onRetryUploads,
}: Pick<FilesBannerProps, 'requirement' | 'uploadingStatus' | 'onRetryUploads'> & {
  className: string
}) =>
  canRetry(uploadingStatus) ? (
    <Action
      className={`button button-small ${className}`}
      icon="Retry"
      label="requirements.files.context.retyuploads.label"
      onClick={onRetryUploads}
    />
  ) : (
    <QuickStatusButton
      isPlain
      className={className}
      {...statusOf(requirement)}
      disabled={uploadingStatus.hasInProgress || uploadingStatus.hasPending}
    />
  )

/**
 * The dash stands in for undefined only. A count of 0 is shown as 0, and null would leave the
 * place empty.
 */
const Count = ({ label, children = '-' }: { label: MessageKey; children?: ReactNode }) => (
  <span>
    <I18nMessage message={label} />: <b>{children}</b>
  </span>
)

/**
 * `countIsEnforced` is tested by type, not by truth, because false is an answer too: it shows
 * "no", whereas a requirement that is not loaded or does not say shows the dash.
 */
const Counts = ({ requirement }: Pick<FilesBannerProps, 'requirement'>) => (
  <p className="FilesBanner__counts">
    <Count label="requirements.files.details.min.label.short">
      {requirement?.minimumFileCount}
    </Count>
    <Count label="requirements.files.details.max.label.short">
      {requirement?.maximumFileCount}
    </Count>
    <Count label="requirements.files.details.enforced.label">
      {typeof requirement?.countIsEnforced === 'boolean' ? (
        <I18nMessage
          message={requirement.countIsEnforced ? 'default.yes.label' : 'default.no.label'}
        />
      ) : undefined}
    </Count>
  </p>
)

/** What a requirement asks for, and the ways to hand it in. */
export const RequirementViewBanner = (props: FilesBannerProps) => {
  const { requirement, canAddFile, onDisabledAttempt } = props
  // Shared by the three add buttons, so that they are allowed or refused together.
  const adding = { canAddFile, onDisabledAttempt }
  // Download is a plain `Action`: it depends on `canDownloadFiles`, not on the right to add, and
  // is disabled on phones as well when there is nothing to allow it.
  return (
    <RequirementHead
      className="FilesBanner"
      requirement={requirement}
      onClickEdit={props.onClickEdit}
      actions={
        <>
          <NextStep {...props} className="phone-only" />
          <AddAction
            {...adding}
            className={clsx('button button-small', !props.onOpenCamera && 'button-primary')}
            icon="Upload"
            label="requirements.files.buttons.upload.label"
            onClick={props.onOpenFilePicker}
          />
          <AddAction
            {...adding}
            icon="Image"
            label="requirements.files.buttons.upload.label.ios"
            onClick={props.onOpenIOSFilePicker}
          />
          <Action
            icon="Download"
            label="requirements.files.buttons.download.label.short"
            disabled={!props.canDownloadFiles}
            onClick={props.onDownloadAllFiles}
          />
          <AddAction
            {...adding}
            icon="Video"
            label="requirements.files.buttons.video.label"
            onClick={props.onOpenVideo}
          />
        </>
      }
    >
      <Counts requirement={requirement} />
    </RequirementHead>
  )
}
