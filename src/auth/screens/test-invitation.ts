import angular from 'angular'
import { BehaviorSubject } from 'rxjs'
import { vi } from 'vitest'
import type { Services } from '~/platform/services'

const STATE = {
  auth: { data: { isAuthenticated: false }, authModal: { isShowingModal: false } },
  model: { user: null },
  router: { currentState: { name: 'invitation-login' } },
}

/** What the controllers of the invitation pages are given, with nobody signed in. */
export function openPage() {
  const state$ = new BehaviorSubject<object>(STATE)
  const $scope = angular.injector(['ng']).get('$rootScope').$new()
  const dispatch = vi.fn()
  const store = { state$, dispatch, getState: () => state$.value }
  return {
    $scope,
    store: store as unknown as Services['$ngRedux'],
    change: (slices: object) => state$.next({ ...state$.value, ...slices }),
    /** The state names that the page led to, and the types of all other actions. */
    actions: () =>
      dispatch.mock.calls.map(([{ type, payload }]) => payload.state ?? payload.to ?? type),
    settle: async () => {
      await new Promise((resolve) => setTimeout(resolve))
      $scope.$root.$digest()
    },
  }
}

export const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000)
