/*
 * Merges the texts of all areas into one object and derives the type of a valid key from it. In a
 * spread the later file wins without a word when two share a key, so the order matters only as
 * long as keys are unique, which the test beside this file checks.
 */
import { activityFeed } from './activity-feed'
import { assets } from './assets'
import { chat } from './chat'
import { dataTags } from './data-tags'
import { forms } from './forms'
import { home } from './home'
import { navigation } from './navigation'
import { organizations } from './organizations'
import { personnel } from './personnel'
import { projects } from './projects'
import { requirements } from './requirements'
import { settings } from './settings'
import { signInTexts } from './sign-in-texts'
import { tasks } from './tasks'

/** The built-in texts by message key, in ICU message format. */
export const english = {
  ...signInTexts,
  ...activityFeed,
  ...assets,
  ...chat,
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
}

/**
 * A union of the literal keys: a misspelled or removed key fails the type check where this type is
 * asked for.
 */
export type MessageKey = keyof typeof english
