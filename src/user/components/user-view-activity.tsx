import { UserFeedList } from '~/activity-feed/components/user-feed-list'
import { scrollPartsOf } from '~/core-components/page/frame'
import { I18nMessage } from '~/core-utilities/i18n'
import { UserLayout } from './user-layout'

/** What has happened where the member is concerned. */
export const UserViewActivity = () => (
  <UserLayout useScroll={false} title={<I18nMessage message="user.views.activity.title" />}>
    <UserFeedList {...scrollPartsOf('UserLayout')} />
  </UserLayout>
)
