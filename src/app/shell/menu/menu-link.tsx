/*
 * Draws one entry of the main menu as a link with an icon, a label and a mark for what is unseen.
 * `I18nComponent` is told to fill `label` from the message code in the entry itself, and the props
 * not used here, such as `onClick`, go on to `Link`. An entry with `pages` counts as active when
 * the current state lies within one of them; without `pages`, `isActive` is undefined.
 */
import { clsx } from 'clsx'
import { Link } from '~/core-components/buttons/link'
import { Icon, icons, SvgIcon, type SvgIconName } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import { type RouterState, stateIncludes } from '~/platform/router-store'
import type { MenuEntry } from './menu-entries'

interface MenuLinkProps {
  entry: MenuEntry
  label: string
  navState: Pick<RouterState, 'currentState'>
  /**
   * This flag and the next two only choose classes: a disabled or hidden entry is still rendered
   * as a link and keeps its `onClick`.
   */
  isDisabled: boolean
  isHidden: boolean
  isUnseen: boolean
  onClick?(): void
}

/**
 * Sorts icon names at run time and narrows the type with it: a key of `icons` is drawn by
 * `SvgIcon`, any other name goes to `Icon` as a font class.
 */
const isBuiltIn = (icon: string): icon is SvgIconName => icon in icons

/** One way of the main menu, marked while the member is there. */
export const MenuLink = I18nComponent(
  ({ entry, label, isDisabled, isHidden, isUnseen, ...link }: MenuLinkProps) => (
    <Link
      {...link}
      to={entry.to}
      isActive={entry.pages?.some((page) => stateIncludes(link.navState, page))}
      title={label}
      className={clsx(
        'MainMenu__nav',
        entry.className,
        isDisabled && 'MainMenu__nav_disabled',
        isHidden && 'hide-elem',
      )}
      activeClassName="MainMenu__nav_current"
    >
      <span
        className={clsx(
          'MainMenu__nav__content',
          entry.unseen && 'MainMenu__nav__unread',
          isUnseen && 'MainMenu__nav__unread_show',
        )}
      >
        <span className="MainMenu__nav__icon" aria-hidden>
          {isBuiltIn(entry.icon) ? (
            <SvgIcon icon={entry.icon} title={label} />
          ) : (
            <Icon icon={entry.icon} />
          )}
        </span>
        <span className="MainMenu__nav__label">{label}</span>
      </span>
    </Link>
  ),
  [{ prop: 'label', dynamic: ({ entry }: { entry: MenuEntry }) => ({ code: entry.label }) }],
)
