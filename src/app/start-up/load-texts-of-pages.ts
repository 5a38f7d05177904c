import type { PageState } from '~/platform/pages/page-state'
import { MissingScreens } from '~/platform/pages/screens'
import { injectable } from '~/platform/services'

/** Pages with code of their own wait for all texts, too, which travel at the same time. */
export const loadTextsOfPages = injectable(
  ['$transitions', '$translate'],
  ($transitions, $translate) => {
    $transitions.onStart(
      {},
      async (transition) => {
        if (!(transition.to() as PageState).loadScreens) return
        await $translate.loadAll().catch((cause) => {
          throw new MissingScreens('The texts of the pages could not be fetched', { cause })
        })
      },
      // After what asks for the code.
      { priority: -1 },
    )
  },
)
