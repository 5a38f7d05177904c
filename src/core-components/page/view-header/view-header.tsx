/*
 * Draws the bar from plain props, wraps it so that its button titles come from messages, and wraps
 * that once more to connect the menu button to the store. The inner view is exported too, for
 * callers that handle the menu button themselves.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { SvgIcon } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import { useStoreContext } from '~/state/components/fuse'
import { toggleMenu } from '~/state/menu-actions'
import './view-header.css'

export interface ViewHeaderProps {
  className?: string
  /**
   * On unless it is false, whereas the back button must be asked for.
   */
  enableMenuButton?: boolean
  showBackButton?: boolean
  onGoBack?(event: MouseEvent): unknown
  children?: ReactNode
}

/**
 * Adds what the wrappers supply: the menu handler and the two titles.
 */
interface ViewHeaderFace extends ViewHeaderProps {
  onToggleMenu?(event: MouseEvent): unknown
  menuTitle?: string
  backTitle?: string
}

const BaseViewHeaderView = ({
  className,
  enableMenuButton = true,
  showBackButton,
  onToggleMenu,
  onGoBack,
  menuTitle,
  backTitle,
  children,
}: ViewHeaderFace) => (
  <header className={clsx('ViewHeader', className)}>
    {enableMenuButton && (
      <IconButton className="ViewHeader__menuButton" title={menuTitle} onClick={onToggleMenu}>
        <SvgIcon icon="Menu" />
      </IconButton>
    )}
    {showBackButton && (
      <IconButton className="ViewHeader__backButton" title={backTitle} onClick={onGoBack}>
        <SvgIcon icon="Back" />
      </IconButton>
    )}
    <div className="ViewHeader__content">{children}</div>
  </header>
)

/**
 * Each prop named here must match one that the view reads, or its button goes without a title.
 */
export const ViewHeaderView = I18nComponent(BaseViewHeaderView, [
  { code: 'default.menu.label', prop: 'menuTitle' },
  { code: 'default.back.label', prop: 'backTitle' },
])

/** The bar at the top of a page: the ways to the menu and back, and what the page puts there. */
export function ViewHeader(props: ViewHeaderProps) {
  const { dispatch } = useStoreContext()
  // Stands after the spread, so a handler slipped in with the props cannot replace it.
  return <ViewHeaderView {...props} onToggleMenu={() => dispatch(toggleMenu())} />
}
