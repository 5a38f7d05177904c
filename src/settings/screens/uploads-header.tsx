/*
 * Draws the header over the pending uploads, with a way back to the settings and a retry button.
 * Translated texts are injected as props by the `I18nComponent` wrapper, and the exported
 * component lets callers pass only the click handler.
 */
import { type MouseEvent, useMemo } from 'react'
import { stateGoBack } from '~/app/navigation/router-actions'
import { settingsStates } from '~/app/navigation/state-names'
import { Button } from '~/core-components/buttons/button'
import { PageHeader } from '~/core-components/page/frame'
import { I18nComponent } from '~/core-utilities/i18n'
import { useStoreContext } from '~/state/components/fuse'

interface UploadsHeaderProps {
  onClickRetry?(event: MouseEvent): unknown
}

/**
 * The texts are optional because the wrapper supplies them, not the caller.
 */
interface UploadsHeaderFace extends UploadsHeaderProps {
  settingsTitle?: string
  viewTitle?: string
  retryLabel?: string
}

const SETTINGS = settingsStates.settings

function UploadsHeaderView({
  settingsTitle = '',
  viewTitle,
  retryLabel,
  onClickRetry,
}: UploadsHeaderFace) {
  const { dispatch } = useStoreContext()
  // Keeps the same array until the title changes, so the header does not get a new path at each
  // drawing.
  const path = useMemo(
    () => [{ id: 'settings', label: settingsTitle, to: SETTINGS }],
    [settingsTitle],
  )
  return (
    <PageHeader
      title={viewTitle}
      breadcrumbPath={path}
      showBackButton
      onGoBack={() => dispatch(stateGoBack({ state: SETTINGS }))}
      headerRightContent={
        <Button className="button" icon="Retry" label={retryLabel} onClick={onClickRetry} />
      }
    />
  )
}

/**
 * Each `prop` has to be spelled as in `UploadsHeaderFace`, or its text never reaches the view.
 */
const SettingsViewUploadsHeaderView = I18nComponent(UploadsHeaderView, [
  { code: 'app.settings.header.label', prop: 'settingsTitle' },
  { code: 'app.settings.file.uploads.pending.header.label', prop: 'viewTitle' },
  { code: 'app.settings.file.uploads.pending.buttons.retry.label', prop: 'retryLabel' },
])

export const SettingsViewUploadsHeader = (props: UploadsHeaderProps) => (
  <SettingsViewUploadsHeaderView {...props} />
)
