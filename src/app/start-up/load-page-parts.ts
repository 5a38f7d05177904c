/*
 * Holds a transition back until the screens of the entered states, all texts and the page styles
 * have arrived. The three are requested together, so the slowest sets the wait, and one failure or
 * too long a silence rejects the transition with MissingScreens.
 */
import type { PageState } from '~/platform/pages/page-state'
import { MissingScreens } from '~/platform/pages/screens'
import { injectable } from '~/platform/services'
import { unlessSilent } from '~/state/requests/until-silence'

/** Pages with code of their own wait for it and for what they share, unless it may never come. */
export const loadPageParts = injectable(
  ['$transitions', '$translate', '$injector'],
  ($transitions, $translate, $injector) => {
    $transitions.onStart({}, async (transition) => {
      const states = transition.entering() as PageState[]
      if (!states.some(({ loadScreens }) => loadScreens)) return
      let isOnItsWay = true
      const parts = Promise.all([
        ...states.map(({ loadScreens }) => loadScreens?.($injector)),
        $translate.loadAll(),
        import('~/app/styles/pages.css'),
      ]).finally(() => {
        // Runs on success and failure alike, so the flag is still true only if the wait was given
        // up first.
        isOnItsWay = false
      })
      try {
        await unlessSilent(parts)
      } catch (cause) {
        const text = 'The parts of a page could not be fetched'
        throw new MissingScreens(text, { cause }, isOnItsWay)
      }
    })
  },
)
