import { distinctUntilChanged, map, type Observable } from 'rxjs'
import type { RootState } from '~/state/root-state'

type Absent = null | undefined

/** An equality test of two records that looks only at the named properties. */
export const compareProperties =
  <Name extends string>(properties: readonly Name[]) =>
  (a: Partial<Record<Name, unknown>> | Absent, b: Partial<Record<Name, unknown>> | Absent) =>
    a && b ? properties.every((name) => a[name] === b[name]) : !a && !b

/** The named properties of a slice, whenever one of them changes. */
export const getPropsFromState = <Slice extends object, Name extends keyof Slice & string>(
  state$: Observable<RootState>,
  getState: (rootState: RootState) => Slice | Absent,
  properties: readonly Name[],
) =>
  state$.pipe(
    map(getState),
    distinctUntilChanged(compareProperties(properties)),
    map(
      (slice) =>
        Object.fromEntries(properties.map((name) => [name, slice?.[name]])) as Pick<Slice, Name>,
    ),
  )
