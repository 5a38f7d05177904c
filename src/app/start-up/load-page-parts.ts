import type { PageState } from '~/platform/pages/page-state'
import { MissingScreens } from '~/platform/pages/screens'
import { injectable } from '~/platform/services'

/** Pages with code of their own also wait for what they share, which travels at the same time. */
export const loadPageParts = injectable(
  ['$transitions', '$translate'],
  ($transitions, $translate) => {
    $transitions.onStart(
      {},
      async (transition) => {
        if (!(transition.to() as PageState).loadScreens) return
        try {
          await Promise.all([$translate.loadAll(), import('~/app/styles/pages.css')])
        } catch (cause) {
          throw new MissingScreens('What the pages share could not be fetched', { cause })
        }
      },
      // After what asks for the code.
      { priority: -1 },
    )
  },
)
