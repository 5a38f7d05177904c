import type angular from 'angular'

const FRAME = 16

const waiting = new WeakSet<angular.IScope>()

/** Brings changes from outside to the screen: one digest a frame, however many they are. */
export function digestSoon({ $root }: angular.IScope) {
  if (waiting.has($root)) return
  waiting.add($root)
  setTimeout(() => {
    waiting.delete($root)
    $root.$apply()
  }, FRAME)
}
