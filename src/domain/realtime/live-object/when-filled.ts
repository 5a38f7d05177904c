import { defer, from, map, of } from 'rxjs'
import type { LiveObject } from './types'

/**
 * The object when its first children are there, or when the database has none. For a list whose
 * records the device knows that is at once.
 */
export const whenFilled = <Child>(object: LiveObject<Child>) =>
  defer(() => (object.$size() ? of(object) : from(object.$told()).pipe(map(() => object))))
