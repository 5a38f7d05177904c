import type angular from 'angular'
import { getAssetProject, getOrganization } from '~/app/model/selectors'
import type { EventBus } from '~/core-utilities/misc'
import type { StoreService } from '~/state/store/store-service'
import { stateGo, stateGoExit } from './router-actions'
import { getStateName } from './selectors'
import { navStates } from './state-names'

interface Area {
  /** The route state around all its pages. */
  root: string
  /** The lists to choose from again, by the field of the model whose record goes away. */
  lists: Partial<Record<'project' | 'asset' | 'assetProject', string>>
}

interface Surroundings {
  scope: angular.IScope
  store: StoreService
  bus: EventBus
}

/** Leads out of an area when what its pages show is being deleted. */
export function leaveWhenDeleted({ root, lists }: Area, { scope, store, bus }: Surroundings) {
  const leave = (list?: string, field?: string) => () => {
    const state = store.getState()
    if (!getStateName(state).startsWith(root)) return
    // With a project goes what its assets have there, but no other asset.
    if (field === 'project' && 'asset' in lists && !getAssetProject(state)) return
    const canChoose = list && getOrganization(state)
    store.dispatch(canChoose ? stateGoExit({ state: list }) : stateGo(navStates.orgsList))
  }
  bus.on('event:deleting:organization', leave(), scope)
  for (const [field, list] of Object.entries(lists))
    bus.on(`event:deleting:${field}`, leave(list, field), scope)
}
