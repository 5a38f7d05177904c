import type { TransitionService } from '@uirouter/angularjs'

/**
 * Calls back when the user leaves the page, and again when the next one comes: until then the page still
 * answers, and may have opened something more. What it returns ends that.
 */
export function onPageLeave($transitions: TransitionService, leave: () => void) {
  // A hook that returned something would hold the route back.
  const hook = () => void leave()
  const endings = [
    $transitions.onStart({}, hook),
    // Before the next page is built, which may open something of its own.
    $transitions.onSuccess({}, hook, { priority: 1 }),
  ]
  return () => {
    for (const end of endings) end()
  }
}
