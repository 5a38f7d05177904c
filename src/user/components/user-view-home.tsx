import { distinctUntilChanged, map } from 'rxjs'
import { getUser } from '~/app/model/selectors'
import { ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nComponent } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { UserLayout } from './user-layout'

interface UserViewHomeProps {
  userName: string | undefined
  title: string
  welcome: string
  nothingYet: string
}

const UserViewHomeView = I18nComponent(
  ({ title, welcome, nothingYet }: UserViewHomeProps) => (
    <UserLayout title={title}>
      <StatusOverlayComponent
        mode={ViewMode.NO_DATA}
        noDataTitle={welcome}
        noDataLabel={nothingYet}
      />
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
export const UserViewHome = fuse(
  (state$) => () =>
    state$.pipe(
      map((state) => getUser(state)?.displayName),
      distinctUntilChanged(),
      map((userName) => ({ userName })),
    ),
)(UserViewHomeView)
