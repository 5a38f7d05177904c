import type { Transition } from '@uirouter/angularjs'
import angular from 'angular'
import { authStates } from '~/auth/route-states'
import { hasOpenOverlay } from '~/platform/overlay-order'
import { PHONE_EVENTS, phoneBridge } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'

interface Visit {
  name: string
  params: Record<string, unknown>
}

const SIGN_IN_PAGES: readonly string[] = Object.values(authStates)

/** The pages that lead from the start of the app to the current one. */
export class Trail {
  private visits: Visit[] = []

  follow(transition: Pick<Transition, 'from' | 'to' | 'params'>) {
    const { name = '' } = transition.to()
    const visit = { name, params: { ...transition.params('to') } }
    // Nobody goes back to where they signed in.
    if (SIGN_IN_PAGES.includes(transition.from().name ?? '')) this.visits = []
    if (angular.equals(this.visits.at(-1), visit)) return
    if (angular.equals(this.previous, visit)) this.visits.pop()
    else this.visits.push(visit)
  }

  get previous() {
    return this.visits.at(-2)
  }
}

/** Unless an overlay answers it, the phone's button goes back page by page, and then leaves the app. */
export const answerBackButton = injectable(
  ['$transitions', '$state', '$viewSwitcher'],
  ($transitions, $state, $viewSwitcher) => {
    const trail = new Trail()
    $transitions.onSuccess({}, (transition) => trail.follow(transition))
    document.addEventListener(PHONE_EVENTS.BACK_BUTTON, () => {
      if (hasOpenOverlay()) return
      const { previous } = trail
      if (!previous) return phoneBridge.app?.exit()
      $viewSwitcher.nextDirection('back')
      // The user may refuse to leave a page with unsaved changes.
      $state.go(previous.name, previous.params).catch(() => {})
    })
  },
)
