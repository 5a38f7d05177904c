import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { getUser } from '~/app/model/selectors'
import { ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nComponent } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import type { RootState } from '~/state/root-state'
import { ActiveTimersSection } from '~/timers/components/active-timers-section'
import { countActiveTimers } from '~/timers/store/selectors'
import { UserLayout } from './user-layout'

interface UserViewHomeProps {
  userName: string | undefined
  hasTimers: boolean
  title: string
  welcome: string
  nothingYet: string
}

const UserViewHomeView = I18nComponent(
  ({ hasTimers, title, welcome, nothingYet }: UserViewHomeProps) => (
    <UserLayout title={title}>
      {hasTimers ? (
        <ActiveTimersSection />
      ) : (
        <StatusOverlayComponent
          mode={ViewMode.NO_DATA}
          noDataTitle={welcome}
          noDataLabel={nothingYet}
        />
      )}
    </UserLayout>
  ),
  [
    { code: 'user.views.home.label', prop: 'title' },
    {
      code: 'user.home.welcome.label',
      prop: 'welcome',
      params: ({ userName }: { userName: string | undefined }) => ({ name: userName ?? '' }),
    },
    { code: 'user.home.empty.message', prop: 'nothingYet' },
  ],
)

/** What needs the member's attention. */
export const UserViewHome = fuse((state$) => () => {
  const select = <Value,>(selector: (state: RootState) => Value) =>
    state$.pipe(map(selector), distinctUntilChanged())
  return combineLatest({
    userName: select((state) => getUser(state)?.displayName ?? undefined),
    hasTimers: select((state) => countActiveTimers(state) > 0),
  })
})(UserViewHomeView)
