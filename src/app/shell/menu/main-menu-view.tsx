/*
 * Draws the side menu from its props and keeps no state. The entries come from two fixed lists,
 * and an entry names the permission, the unread flag and the recent list that apply to it, which
 * are then looked up in the props. Choices leave through links and callbacks. The ordinary links
 * are given `onCloseMenu` directly, while those to recent items leave closing to their select
 * handler.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import type { LastAccessedItem } from '~/app/model/model-state'
import { settingsStates, userStates } from '~/app/navigation/state-names'
import { Button, IconButton } from '~/core-components/buttons/button'
import { Link } from '~/core-components/buttons/link'
import { Icon } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import type { RouterState } from '~/platform/router-store'
import './main-menu.css'
import { type MenuEntry, USER_ENTRIES, WORK_ENTRIES } from './menu-entries'
import { MenuLink } from './menu-link'
import { MenuTimer } from './menu-timer'
import type { MenuTimerCounts } from './menu-timer-controller'

const PRODUCT_NAME = 'OrlinProjects'

/**
 * The entry is what the link was given as `bindParam`. It is optional, so a handler must cope
 * without one.
 */
type SelectHandler = (event: MouseEvent, entry?: LastAccessedItem) => void

/** What the menu shows, whoever supplies it. */
export interface MainMenuData {
  className?: string
  navState: Pick<RouterState, 'currentState'>
  modelState: {
    user: { displayName?: string | null } | null
    organization: { name?: string | null } | null
  }
  menuTimerProps: MenuTimerCounts
  latestProjects?: readonly LastAccessedItem[]
  latestAssets?: readonly LastAccessedItem[]
  /**
   * While this is absent, entries that need a permission stay hidden.
   */
  permissions?: { canViewForms?: boolean }
  unseenChat?: boolean
  unseenPriority?: boolean
  /** What waits on this device to be sent, in words. */
  waitingWork?: string | null
  /** Shows answers that wait though their form is deleted; absent where there are none. */
  onShowLost?(): void
  /** What runs for the member, in a line above the menu's foot: a `NotificationPanelButtonView`. */
  notificationButton?: ReactNode
  onCloseMenu?(): void
  /** Opens the dialog of the user's profile; without it there is no button. */
  onShowUserMenu?(): void
}

/**
 * What the drawing needs beyond the data: the avatar and the two handlers come from the component
 * around it, the two labels from the translations.
 */
interface MainMenuFace extends MainMenuData {
  avatar: ReactNode
  onSelectProject: SelectHandler
  onSelectAsset: SelectHandler
  userSectionLabel: string
  settingsLabel: string
}

const BaseMainMenuView = (props: MainMenuFace) => {
  const { navState, modelState, menuTimerProps, permissions, onCloseMenu } = props
  // An organization whose name is null or empty counts as none, so the ways into it stay shut
  // until the name is there.
  const isWithoutOrganization = !modelState.organization?.name
  // The keys are the values that an entry's `recent` can have; a further list needs a line here as
  // well.
  const recent = {
    projects: { entries: props.latestProjects, onSelect: props.onSelectProject },
    assets: { entries: props.latestAssets, onSelect: props.onSelectAsset },
  }

  // A list that has not been supplied draws nothing. These links have no `to`: the handler does
  // the going, so it can choose the item first. The disabled class here is for looks; the `inert`
  // list item around them is what stops the clicks.
  const renderRecent = (list: NonNullable<MenuEntry['recent']>) =>
    recent[list].entries?.map((entry) => (
      <Link
        key={entry.id}
        className={clsx(
          'MainMenu__nav MainMenu__nav_recent',
          isWithoutOrganization && 'MainMenu__nav_disabled',
        )}
        title={entry.label ?? undefined}
        bindParam={entry}
        onClick={recent[list].onSelect}
      >
        {entry.label}
      </Link>
    ))

  // `inert` takes clicks and keyboard focus from the whole item, including the recent links below
  // the entry. Disabled and hidden are separate: a missing organization greys an entry out, a
  // missing permission hides it. An entry with `permission: 'canViewForms'` is hidden until that
  // flag is true, and one without a `permission` is never hidden this way.
  const renderEntry = (entry: MenuEntry) => {
    const isDisabled = Boolean(entry.needsOrganization && isWithoutOrganization)
    return (
      <li key={entry.to} inert={isDisabled}>
        <MenuLink
          entry={entry}
          navState={navState}
          isDisabled={isDisabled}
          isHidden={Boolean(entry.permission && !permissions?.[entry.permission])}
          isUnseen={Boolean(entry.unseen && props[entry.unseen])}
          onClick={onCloseMenu}
        />
        {entry.recent && renderRecent(entry.recent)}
      </li>
    )
  }
  const renderSection = (entries: readonly MenuEntry[]) => (
    <ul className="MainMenu__section">{entries.map(renderEntry)}</ul>
  )

  // In the foot, the timers' link stays in the page and is hidden by a class while nothing is
  // timed. The waiting work is left out when its text is null or empty, even if `onShowLost` is
  // given; with both, the text becomes a button.
  return (
    <div className={clsx('MainMenu', props.className)}>
      <div className="MainMenu__header">
        {props.avatar}
        <div className="MainMenu__header__title">
          <span className="MainMenu__header__product">{PRODUCT_NAME}</span>
          <span className="MainMenu__header__name">{modelState.user?.displayName}</span>
        </div>
        {props.onShowUserMenu && (
          <IconButton
            className="MainMenu__header__button"
            iconClass="ion-android-arrow-dropdown"
            title="Show context menu"
            onClick={props.onShowUserMenu}
          />
        )}
      </div>

      <div className="MainMenu__content">
        <h2 className="MainMenu__heading">{props.userSectionLabel}</h2>
        {renderSection(USER_ENTRIES)}
        {renderSection(WORK_ENTRIES)}
      </div>

      <div className="MainMenu__footer">
        <Link
          to={userStates.home}
          navState={navState}
          className={clsx('MainMenu__timer', !menuTimerProps.hasTimers && 'hide-elem')}
          onClick={onCloseMenu}
        >
          <MenuTimer {...menuTimerProps} />
        </Link>
        {props.notificationButton}
        {props.waitingWork && (
          <div className="MainMenu__waiting" role="status">
            {props.onShowLost ? (
              <Button
                className="MainMenu__lost"
                label={props.waitingWork}
                onClick={props.onShowLost}
              />
            ) : (
              props.waitingWork
            )}
          </div>
        )}
        <Link
          to={settingsStates.settings}
          navState={navState}
          className="MainMenu__settings"
          activeClassName="MainMenu__nav_current"
          onClick={onCloseMenu}
        >
          <Icon icon="ion-android-settings" className="MainMenu__settings__icon" />
          {props.settingsLabel}
        </Link>
      </div>
    </div>
  )
}

/**
 * Callers use this one, and need not pass the two labels: each code's translation arrives under
 * the `prop` named beside it, which must match a field of `MainMenuFace`.
 */
export const MainMenuView = I18nComponent(BaseMainMenuView, [
  { code: 'mainmenu.usersection.label', prop: 'userSectionLabel' },
  { code: 'mainmenu.settings.label', prop: 'settingsLabel' },
])
