/*
 * Puts together the epics of one list, which all work on one shared machine built from its
 * actions, options and reducers. Starting, syncing, paging and recovery are there for every list;
 * the others depend on its options.
 */
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { buildOnInitList, buildOnListUpdate } from './cache'
import { buildOnDeleteItem } from './deletion'
import { buildListMachine, type ListParts } from './list-machine'
import { buildOnLoadPage } from './paging'
import { buildOnServerBack, buildOnSyncList } from './sync-list'
import { buildModelSyncEpics } from './sync-models'

/** All side effects of one list. Features add epics of their own. */
export class ReduxListEpics extends AbstractEpics {
  constructor(parts: ListParts) {
    super(parts.options)
    const machine = buildListMachine(parts)
    const { cacheOptions, useDelete, useSyncUpdates } = parts.options
    this.addEpic(buildOnInitList(machine))
    // The epic takes cacheOptions as given and does not check them itself, so it must not be added
    // without them.
    if (cacheOptions) this.addEpic(buildOnListUpdate(machine))
    this.addEpics([buildOnSyncList(machine), buildOnLoadPage(machine)])
    if (useDelete) this.addEpic(buildOnDeleteItem(machine))
    if (useSyncUpdates) this.addEpics(buildModelSyncEpics(machine))
    this.addEpic(buildOnServerBack(machine))
  }
}
