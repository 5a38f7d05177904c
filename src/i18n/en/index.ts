import { accounts } from './accounts'
import { activityFeed } from './activity-feed'
import { assets } from './assets'
import { chat } from './chat'
import { common } from './common'
import { dataTags } from './data-tags'
import { forms } from './forms'
import { home } from './home'
import { navigation } from './navigation'
import { organizations } from './organizations'
import { personnel } from './personnel'
import { projects } from './projects'
import { requirements } from './requirements'
import { settings } from './settings'
import { tasks } from './tasks'
import { validation } from './validation'

/** The built-in texts by message key, in ICU message format. */
export const english = {
  ...accounts,
  ...activityFeed,
  ...assets,
  ...chat,
  ...common,
  ...dataTags,
  ...forms,
  ...home,
  ...navigation,
  ...organizations,
  ...personnel,
  ...projects,
  ...requirements,
  ...settings,
  ...tasks,
  ...validation,
}

export type MessageKey = keyof typeof english
