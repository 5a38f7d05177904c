import type { MouseEvent } from 'react'
import { I18nComponent } from '~/core-utilities/i18n'
import { IconButton } from './button'

/** At the right end of a page's header: it opens the menu of all that can be done there. */
export const OptionsButton = I18nComponent(
  ({ title, onClick }: { title: string; onClick?(event: MouseEvent): unknown }) => (
    <IconButton icon="More" title={title} onClick={onClick} />
  ),
  [{ prop: 'title', code: 'icon.options.title' }],
)
