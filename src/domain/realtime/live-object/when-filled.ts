import { defer, from, map, of } from 'rxjs'
import type { LiveObject } from './types'

/**
 * The object when its first children are there, or when none have come for a while. For a list whose
 * records the device knows that is at once, where `$loaded` would wait as if there were none.
 */
export const whenFilled = <Child>(object: LiveObject<Child>) =>
  defer(() => (object.$size() ? of(object) : from(object.$loaded()).pipe(map(() => object))))
