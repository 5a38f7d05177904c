import { distinctUntilChanged, map, type Observable } from 'rxjs'
import type { LiveRecords } from '~/app/model/model-state'
import { getId } from '~/core-utilities/links'
import type { RootState } from '~/state/root-state'

/** The organization or project that is current, from the moment it is chosen: its name may come later. */
export const watchCurrent = <Name extends 'organization' | 'project'>(
  state$: Observable<RootState>,
  name: Name,
): Observable<(Partial<LiveRecords[Name]> & { id: string }) | null> =>
  state$.pipe(
    map(({ model }) => ({ live: model.observables[name], instance: model[name] })),
    distinctUntilChanged(
      (previous, next) => previous.live === next.live && previous.instance === next.instance,
    ),
    map(({ live: { id, item }, instance }) => {
      if (!id) return null
      const known = getId(instance) === id ? { name: instance?.name } : {}
      return { ...known, ...item, id }
    }),
  )
