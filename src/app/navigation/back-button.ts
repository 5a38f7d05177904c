import type { Transition } from '@uirouter/angularjs'
import angular from 'angular'
import { authStates } from '~/auth/route-states'
import { wouldLoseWork } from '~/core-utilities/fresh-page'
import { TOAST_TYPES, type ToastId } from '~/core-utilities/toast'
import { hasOpenOverlay } from '~/platform/overlay-order'
import { PHONE_EVENTS, phoneBridge } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { tellUnsent } from '~/state/unsent/name-work'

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

/**
 * Unless an overlay answers it, the phone's button goes back page by page, and then leaves the app. What would be
 * lost or cut off with that is named first: whoever presses again while they read it means it.
 */
export const answerBackButton = injectable(
  ['$transitions', '$state', '$viewSwitcher', '$toast', '$translate', '$injector'],
  ($transitions, $state, $viewSwitcher, $toast, $translate, $injector) => {
    const trail = new Trail()
    $transitions.onSuccess({}, (transition) => trail.follow(transition))

    let told: ToastId | undefined
    const leave = () => {
      if (!wouldLoseWork() || (told !== undefined && $toast.isActive(told)))
        return phoneBridge.app?.exit()
      const work = $injector.get('unsentWork').getAllWithEntries()
      told = $toast.showMessageSync(tellUnsent(work, $translate), null, TOAST_TYPES.warning)
    }

    document.addEventListener(PHONE_EVENTS.BACK_BUTTON, () => {
      if (hasOpenOverlay()) return
      const { previous } = trail
      if (!previous) return leave()
      $viewSwitcher.nextDirection('back')
      // The user may refuse to leave a page with unsaved changes.
      $state.go(previous.name, previous.params).catch(() => {})
    })
  },
)
