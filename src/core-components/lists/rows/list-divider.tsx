import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import './list-divider.css'

interface ListDividerProps<Param> {
  className?: string
  label?: string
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
}

/** The heading of a section of a list. */
export const ListDivider = <Param,>({
  className = '',
  label,
  showFilter,
  isToggled = false,
  showOptions,
  bindParam,
  onClickToggle,
  onClickOptions,
  iconShowTitle,
  iconHideTitle,
  iconOptionsTitle,
}: ListDividerProps<Param>) => {
  const toggleTitle = isToggled ? iconShowTitle : iconHideTitle
  return (
    <div className={clsx('ListDivider', className, isToggled && 'ListDivider__active')}>
      <div className="ListDivider__leftSide">
        {showFilter && (
          <Button
            className="ListDivider__visibilityButton"
            label={isToggled ? '+' : '—'}
            title={toggleTitle}
            aria-label={toggleTitle}
            aria-expanded={!isToggled}
            bindParam={bindParam}
            onClick={onClickToggle}
          />
        )}
        <span className="ListDivider__name">{label}</span>
      </div>
      <div className="ListDivider__rightSide">
        {showOptions && (
          <Button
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
