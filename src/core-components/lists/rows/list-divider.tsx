import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { Button, IconButton } from '~/core-components/buttons/button'
import './list-divider.css'

interface ListDividerProps<Param> {
  className?: string
  label?: string
  /** How many rows lie below, or of how many a filter leaves them. */
  count?: number | string
  /** Offers to hide and show what lies below. */
  showFilter?: boolean
  /** What lies below is hidden. */
  isToggled?: boolean
  showOptions?: boolean
  bindParam?: Param
  onClickToggle?(event: MouseEvent, bindParam?: Param): unknown
  onClickOptions?(event: MouseEvent, bindParam?: Param): unknown
  iconShowTitle?: string
  iconHideTitle?: string
  iconOptionsTitle?: string
  /** Buttons for all that lies below. */
  children?: ReactNode
}

/** The heading of a section of a list: a line of words, or a bar where it folds or offers something. */
export const ListDivider = <Param,>({
  className = '',
  label,
  count,
  showFilter,
  isToggled = false,
  showOptions,
  bindParam,
  onClickToggle,
  onClickOptions,
  iconShowTitle,
  iconHideTitle,
  iconOptionsTitle,
  children,
}: ListDividerProps<Param>) => {
  const toggleTitle = isToggled ? iconShowTitle : iconHideTitle
  const isBar = showFilter || showOptions || Boolean(children)
  return (
    <div
      className={clsx(
        'ListDivider',
        isBar ? 'item-group' : 'item-divider',
        className,
        isToggled && 'ListDivider__active',
      )}
    >
      <div className="ListDivider__leftSide">
        {showFilter && (
          <Button
            className="ListDivider__visibilityButton item-group-toggle"
            label={isToggled ? '+' : '—'}
            title={toggleTitle}
            aria-label={`${toggleTitle} ${label}`}
            aria-expanded={!isToggled}
            bindParam={bindParam}
            onClick={onClickToggle}
          />
        )}
        <h2 className={clsx('ListDivider__name', isBar && 'item-group-name')}>
          {label}
          {count !== undefined && <span> ({count})</span>}
        </h2>
      </div>
      <div className="ListDivider__rightSide">
        {children}
        {showOptions && (
          <IconButton
            className="ListDivider__optionsButton"
            leftIconClass="context-icon"
            title={iconOptionsTitle}
            bindParam={bindParam}
            onClick={onClickOptions}
          />
        )}
      </div>
    </div>
  )
}
ListDivider.displayName = 'ListDivider'
