import { EMPTY, type Observable, of } from 'rxjs'
import type { ReduxAction, ReduxActionCreator } from '~/state/action'

interface ParentChange {
  prevParentId?: string | null
  nextParentId?: string | null
}

/** For navigation epics: drops the list of the parent that was left. */
export const buildListSupportEpicsNavHelper =
  <Meta extends { parentId?: string | null }>(actions: {
    destroyList: ReduxActionCreator<object, Meta>
  }) =>
  ({ prevParentId }: ParentChange): Observable<ReduxAction> =>
    prevParentId ? of(actions.destroyList({}, { parentId: prevParentId } as Meta)) : EMPTY
