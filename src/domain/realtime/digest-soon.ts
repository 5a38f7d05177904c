import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

const FRAME = 16

/** What is to change within the next digest, by root scope. */
const waiting = new WeakMap<angular.IScope, (() => void)[]>()

/**
 * Brings changes from outside to the screen: one digest a frame, however many they are. A change of
 * what the scopes show is made within that digest.
 */
export function digestSoon({ $root }: angular.IScope, change?: () => void) {
  const changes = waiting.get($root) ?? []
  if (change) changes.push(change)
  if (waiting.has($root)) return
  waiting.set($root, changes)
  const frame = setTimeout(() => {
    stopListening()
    waiting.delete($root)
    $root.$apply(() => {
      for (const next of changes) $root.$evalAsync(next)
    })
  }, FRAME)
  const stopListening = $root.$on(VIEW_EVENTS.SCOPE_DESTROY, () => clearTimeout(frame))
}
