/*
 * Draws the part that dropdowns share: a control with the role of a combobox and, while `offset`
 * holds a rectangle, a menu laid out from it. The state comes from outside through `dropdown`, so
 * `toggle` and `close` ask for a change and the next `offset` shows the result. The menu gets the
 * head first, then a list whose `mode` says how far loading has come. `DropdownRow` wraps a row so
 * that the menu's keyboard handling can find, focus and press it.
 */
import { clsx } from 'clsx'
import { type AriaAttributes, type ReactNode, useId } from 'react'
import { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import { DropdownMenu } from './dropdown-menu'
import type { DropdownState } from './use-dropdown'
import '~/core-components/choosing/choice-field.css'
import './dropdown.css'

/** The classes of a dropdown's elements, besides those formed from its block's name. */
export interface DropdownLook
  extends Pick<
    AriaAttributes,
    'aria-labelledby' | 'aria-describedby' | 'aria-invalid' | 'aria-required'
  > {
  className?: string
  baseClassName?: string
  controlClassName?: string
  placeholderClassName?: string
  menuClassName?: string
  arrowClassName?: string
  disabled?: boolean
  /** Id of the control. */
  id?: string
}

interface DropdownFrameProps<Value> extends DropdownLook {
  /**
   * `offset` is also the open flag: without it no menu is mounted, and `aria-expanded` is false.
   */
  dropdown: Pick<DropdownState<Value>, 'root' | 'offset' | 'toggle' | 'close'>
  /** What the closed control shows. */
  shown: ReactNode
  /**
   * The height wished for. While `mode` is not a loaded one the menu refuses to get lower: at 300
   * px, a wish for 150 leaves it at 300.
   */
  menuHeight: number
  /** Stands above the rows and does not scroll. */
  head?: ReactNode
  mode: ViewMode
  onLoadMore?(): void
  onRetryLoad?(): void
  /** The rows of the menu. */
  children: ReactNode
}

/**
 * Loading a further page does not count as loaded, so during it the menu may grow but not shrink.
 */
export const isLoaded = (mode: ViewMode) => mode === ViewMode.SUCCESS || mode === ViewMode.NO_DATA

const OPENING_KEYS = ['Enter', ' ', 'ArrowDown', 'ArrowUp']

/** The control of a dropdown, and its menu while it is open. */
export function DropdownFrame<Value>({
  className,
  baseClassName,
  controlClassName,
  placeholderClassName,
  menuClassName,
  arrowClassName,
  disabled,
  dropdown,
  shown,
  menuHeight,
  head,
  mode,
  onLoadMore,
  onRetryLoad,
  children,
  ...control
}: DropdownFrameProps<Value>) {
  const { root, offset, toggle, close } = dropdown
  const menuId = useId()
  const shownId = useId()
  // The control is named by its label and by what it shows. Without a label `clsx` drops the gap
  // and leaves `shownId` alone. It must be set after `control` is spread, or the bare label id
  // would win.
  const nameIds = clsx(control['aria-labelledby'], shownId)

  return (
    <div
      ref={root}
      className={clsx(
        'Dropdown',
        className,
        `${baseClassName}__root`,
        offset && 'DropdownList_isOpen',
      )}
    >
      <div
        {...control}
        className={clsx(
          'ChoiceField',
          controlClassName,
          `${baseClassName}__control`,
          disabled && 'DropdownList_disabled',
        )}
        role="combobox"
        tabIndex={disabled ? -1 : 0}
        aria-labelledby={nameIds}
        aria-disabled={Boolean(disabled)}
        aria-haspopup="listbox"
        aria-expanded={Boolean(offset)}
        aria-controls={menuId}
        onClick={toggle}
        onKeyDown={(event) => {
          // The menu is a sibling of the control, not its child, so Enter or an arrow pressed in a
          // row does not bubble up to here and toggle the menu.
          if (OPENING_KEYS.includes(event.key)) toggle(event)
        }}
      >
        <div id={shownId} className={clsx(placeholderClassName, `${baseClassName}__placeholder`)}>
          {shown}
        </div>
        <div className={clsx('ChoiceField__sign', arrowClassName, `${baseClassName}__arrow`)} />
      </div>
      {offset && (
        <DropdownMenu
          id={menuId}
          nameIds={nameIds}
          className={clsx(menuClassName, `${baseClassName}__menu`)}
          offset={offset}
          height={menuHeight}
          mayShrink={isLoaded(mode)}
          onClose={close}
        >
          {head}
          <RetryLoadContext value={onRetryLoad ?? null}>
            <List
              className={clsx(menuClassName, `${baseClassName}__list`)}
              role="listbox"
              mode={mode}
              useScroll
              flipped={false}
              autoScroll={false}
              showNoData={false}
              onLoadMore={onLoadMore}
            >
              {children}
            </List>
          </RetryLoadContext>
        </DropdownMenu>
      )}
    </div>
  )
}

/** Makes any face a row that is reached and chosen by keyboard. */
export const DropdownRow = ({
  isSelected,
  children,
}: {
  /**
   * Becomes `aria-selected`, by which the opening menu finds the row to focus.
   */
  isSelected: boolean
  /**
   * The first element in here must act on a click: Enter and the space bar press that element, not
   * the row around it.
   */
  children: ReactNode
}) => (
  <div role="option" className="DropdownList__row" tabIndex={-1} aria-selected={isSelected}>
    {children}
  </div>
)
