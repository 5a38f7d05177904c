/*
 * Declares the member's home, chat and feed pages, each a URL, a title key and a template naming
 * its component. The screens module sits behind an import function, so its code is not fetched
 * until that function is called.
 */
import { userStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'

/**
 * Shared by chat and feed; home goes without it.
 */
const className = 'UserLayout'

/** The member's own pages. */
export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: userStates.home,
    url: '/home',
    title: 'user.views.home.label',
    views: { appContent: { template: hostComponent('UserViewHome') } },
  },
  {
    name: userStates.chat,
    url: '/chat',
    title: 'user.views.chat.label',
    views: { appContent: { template: hostComponent('UserViewChannels', { className }) } },
  },
  {
    name: userStates.feed,
    url: '/my-feed',
    title: 'user.views.activity.title',
    views: { appContent: { template: hostComponent('UserViewActivity', { className }) } },
  },
)
