import {
  calendarStates,
  formsStates,
  navStates,
  personnelStates,
  userStates,
} from '~/app/navigation/state-names'
import type { SvgIconName } from '~/core-components/marks/icons'
import type { MessageKey } from '~/i18n/en'

export interface MenuEntry {
  label: MessageKey
  to: string
  /** All pages that belong to it, where there are others beside it. */
  pages?: readonly string[]
  /** A built-in icon, or a class of the icon font. */
  icon: SvgIconName | `ion-${string}`
  className?: string
  /** Leads into the current organization: of no use while there is none. */
  needsOrganization?: true
  /** The flag that puts a dot on it. */
  unseen?: 'unseenPriority' | 'unseenChat'
  permission?: 'canViewForms'
  /** The list of what was used there lately. */
  recent?: 'projects' | 'assets'
}

export const USER_ENTRIES: readonly MenuEntry[] = [
  { label: 'mainmenu.home.label', to: userStates.home, icon: 'Home', unseen: 'unseenPriority' },
  {
    label: 'mainmenu.conversations.label',
    to: userStates.chat,
    icon: 'Chat',
    unseen: 'unseenChat',
  },
  { label: 'mainmenu.activityfeed.label', to: userStates.feed, icon: 'ActivityFeed' },
  {
    label: 'mainmenu.navigateto.label',
    to: navStates.orgsList,
    icon: 'NavigateTo',
    className: 'MainMenu__nav_to',
  },
]

export const WORK_ENTRIES: readonly MenuEntry[] = [
  {
    label: 'mainmenu.forms.label',
    to: formsStates.forms,
    pages: Object.values(formsStates),
    icon: 'ion-android-document',
    needsOrganization: true,
    permission: 'canViewForms',
  },
  {
    label: 'mainmenu.projects.home.label',
    to: navStates.projectsList,
    icon: 'Project',
    needsOrganization: true,
    recent: 'projects',
  },
  {
    label: 'mainmenu.assets.home.label',
    to: navStates.assetsList,
    icon: 'Asset',
    needsOrganization: true,
    recent: 'assets',
  },
  {
    label: 'mainmenu.personnel.home.label',
    to: personnelStates.personnelHome,
    icon: 'Personnel',
    needsOrganization: true,
  },
  {
    label: 'mainmenu.organizations.calendar.label',
    to: calendarStates.orgCalendar,
    icon: 'Calendar',
    needsOrganization: true,
  },
]
