/*
 * Draws a remove button and then a retry button, both framed icons, and hands each press straight
 * to its owner. Their titles are filled from message codes, so no text is written here.
 */
import { I18nComponent } from '~/core-utilities/i18n'
import { IconButton } from './button'

interface RefusedButtonsProps {
  retryLabel: string
  removeLabel: string
  onClickRetry(): unknown
  onClickRemove(): unknown
}

/** For work that the server did not take. */
export const RefusedButtons = I18nComponent(
  ({ retryLabel, removeLabel, onClickRetry, onClickRemove }: RefusedButtonsProps) => (
    <>
      <IconButton isFramed icon="Trash" title={removeLabel} onClick={onClickRemove} />
      <IconButton isFramed icon="Retry" title={retryLabel} onClick={onClickRetry} />
    </>
  ),
  [
    { code: 'default.retry.label', prop: 'retryLabel' },
    { code: 'default.delete.label', prop: 'removeLabel' },
  ],
)
