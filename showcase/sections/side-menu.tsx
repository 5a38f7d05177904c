/*
 * Draws the main menu once for each state of its foot, where timers and notifications show. FEET
 * maps a caption to the few properties that differ, and Menu fills in the rest with fixed sample
 * data. WithStore surrounds them all with a store.
 */
import { Fragment } from 'react'
import { MainMenuComponent } from '~/app/shell/menu/main-menu'
import { NotificationPanelButtonView } from '~/core-components/page/notification-button'
import type { Section } from '../section'
import { WithStore } from '../store'

/**
 * The label doubles as the id, so two entries need different labels.
 */
const entry = (label: string) => ({ id: label, label })
const ignore = () => {}

/**
 * Properties left out fall back to the defaults of Menu: the empty object means no timers, a count
 * of 0 and nothing running. The captions are React keys as well.
 */
const FEET = {
  'Neither timers nor notifications': {},
  'Both of them': { hasTimers: true, count: 1 },
  'Something runs': { hasTimers: true, count: 2, isRunning: true },
}

/**
 * The notification button is asked to show only for a count above 0, so the first of the FEET
 * passes showButton as false.
 */
const Menu = ({ hasTimers = false, count = 0, isRunning = false }) => (
  <div className="theme_dark SideMenuSpecimen">
    <MainMenuComponent
      navState={{ currentState: { name: 'app.navigation-projects-list' } }}
      modelState={{
        user: { displayName: 'Ines Okafor' },
        organization: { name: 'Orlin Civil Works' },
      }}
      userProfile={null}
      menuTimerProps={{ hasTimers, active: 1, paused: 1 }}
      latestProjects={[entry('Lindenhof School: solar roof, wings A to C'), entry('Quay Road')]}
      permissions={{ canViewForms: true }}
      unseenChat
      notificationButton={
        <NotificationPanelButtonView showButton={count > 0} size={count} isRunning={isRunning} />
      }
      onShowUserMenu={ignore}
      onSelectProject={ignore}
      onSelectAsset={ignore}
    />
  </div>
)

export const section: Section = {
  name: 'Side menu',
  group: 'Components',
  render: () => (
    <WithStore>
      {Object.entries(FEET).map(([caption, foot]) => (
        <Fragment key={caption}>
          <h3 className="Showcase__caption">{caption}</h3>
          <Menu {...foot} />
        </Fragment>
      ))}
    </WithStore>
  ),
}
