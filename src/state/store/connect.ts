/*
 * Computes a slice of the store's state and a set of bound action creators, then copies both onto
 * a target record or passes them to a target function. The first call takes the store, the second
 * checks the mappings and computes the starting slice, and the third attaches a target and returns
 * the function that detaches it.
 */
import { type ActionCreator, bindActionCreators, type Store } from 'redux'
import { isPlainRecord } from '~/core-utilities/is-record'
import { isObjectLike } from '~/state/syncing/options'

type PlainRecord = Record<string, unknown>
/**
 * Only one level of nesting is unwrapped: a mapping that a mapping returns must itself give a
 * record.
 */
type MapState = (state: unknown) => PlainRecord | MapState
type MapDispatch = PlainRecord | ((dispatch: Store['dispatch']) => PlainRecord)
type Target = PlainRecord | ((slice: PlainRecord, bound: PlainRecord) => void)

function check(holds: boolean, message: string, received: unknown): asserts holds {
  if (!holds) throw new Error(message.replace('%s', String(received)))
}

/** The legacy layer marks records that it repeats with "$$hashKey"; the mark is no difference. */
const namesOf = (record: PlainRecord) => Object.keys(record).filter((name) => name !== '$$hashKey')

export function shallowEqual(a: PlainRecord, b: PlainRecord) {
  if (a === b) return true
  const names = namesOf(a)
  // Equal counts rule out extra names in `b`. `hasOwn` tells an absent name from one holding
  // undefined: `{ x: undefined }` and `{ y: 1 }` have one name each, and both read undefined at
  // `x`, yet they differ.
  return (
    names.length === namesOf(b).length &&
    names.every((name) => Object.hasOwn(b, name) && a[name] === b[name])
  )
}

/** Binds a part of the store's state, and action creators, onto a screen's record or function. */
export const buildConnect =
  (store: Store) =>
  (
    mapStateToTarget: MapState = () => ({}),
    mapDispatchToTarget: MapDispatch = (dispatch) => ({ dispatch }),
  ) => {
    check(
      typeof mapStateToTarget === 'function',
      'mapStateToTarget must be a Function. Instead received %s.',
      mapStateToTarget,
    )
    check(
      isPlainRecord(mapDispatchToTarget) || typeof mapDispatchToTarget === 'function',
      'mapDispatchToTarget must be a plain Object or a Function. Instead received %s.',
      mapDispatchToTarget,
    )

    let mapState = mapStateToTarget
    const first = mapState(store.getState())
    check(
      isPlainRecord(first) || typeof first === 'function',
      '`mapStateToScope` must return an object or a function. Instead received %s.',
      first,
    )
    if (typeof first === 'function') mapState = first

    const getSlice = () => {
      const slice = mapState(store.getState())
      check(
        isPlainRecord(slice),
        '`mapStateToScope` must return an object. Instead received %s.',
        slice,
      )
      return slice
    }
    // A record from the first call is reused, so the mapping does not run twice; a returned
    // function has yet to give its first slice.
    let slice = typeof first === 'function' ? getSlice() : first
    const bound =
      typeof mapDispatchToTarget === 'function'
        ? mapDispatchToTarget(store.dispatch)
        : bindActionCreators(
            mapDispatchToTarget as Record<string, ActionCreator<never>>,
            store.dispatch,
          )

    return (target: Target) => {
      check(
        isObjectLike(target),
        'The target parameter passed to connect must be a Function or a object.',
        target,
      )
      // `bound` is assigned last, so an action creator wins over a slice member of the same name.
      const update = () =>
        typeof target === 'function' ? target(slice, bound) : Object.assign(target, slice, bound)
      update()
      return store.subscribe(() => {
        const next = getSlice()
        if (shallowEqual(next, slice)) return
        // `update` reads this variable, so it must be replaced before the call.
        slice = next
        update()
      })
    }
  }
