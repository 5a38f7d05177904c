/*
 * Reduces the last accessed actions to the userPrefs state and checks lists read from the device
 * before they get there. Organizations form one list; projects and assets have one per
 * organization, with reducers from the same builder. Both kinds share insert and remove, which
 * return new arrays and leave the old state untouched.
 */
import type { LastAccessedItem, LastAccessedList, UserPrefsState } from '~/app/model/model-state'
import { isRecord } from '~/core-utilities/is-record'
import type { ActionSource, ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { combineSlices } from '~/state/slices'
import {
  addToLastAccessedAssets,
  addToLastAccessedOrganizations,
  addToLastAccessedProjects,
  initLastAccessedAssets,
  initLastAccessedOrganizations,
  initLastAccessedProjects,
  type ListsByOrganization,
  removeFromLastAccessedAssets,
  removeFromLastAccessedOrganizations,
  removeFromLastAccessedProjects,
} from './actions'

/**
 * A null head counts as one of the five: deselecting turns a, b, c, d, e into null, a, b, c, d.
 */
const MAX_LATEST = 5

/** Null, for nothing selected, stands only at the head. */
const insert = (list: LastAccessedList = [], entry: LastAccessedItem | null) =>
  [entry, ...list.filter((other) => other !== null && other.id !== entry?.id)].slice(0, MAX_LATEST)

/**
 * Null entries stay, since their id reads as undefined. An unknown id still yields a new array,
 * with the same entries.
 */
const remove = (list: LastAccessedList = [], id: string) => list.filter((entry) => entry?.id !== id)

const reduceOrganizations = reduceCases<LastAccessedList>([
  on(initLastAccessedOrganizations, (_list, { state }) => state),
  on(addToLastAccessedOrganizations, (list, { data }) => insert(list, data)),
  on(removeFromLastAccessedOrganizations, (list, { id }) => remove(list, id)),
])

const lastAccessedOrganizations = (state: LastAccessedList = [], action: ReduxAction) =>
  reduceOrganizations(state, action)

/**
 * Changes the list under orgId and keeps the other lists as the same objects. An organization
 * without a list starts from an empty one, also when an id is removed.
 */
function buildReducer(
  init: ActionSource<{ state: ListsByOrganization }>,
  added: ActionSource<{ orgId: string; data: LastAccessedItem | null }>,
  removed: ActionSource<{ orgId: string; id: string }>,
) {
  const reduce = reduceCases<ListsByOrganization>([
    on(init, (_lists, { state }) => state),
    on(added, (lists, { orgId, data }) => ({ ...lists, [orgId]: insert(lists[orgId], data) })),
    on(removed, (lists, { orgId, id }) => ({ ...lists, [orgId]: remove(lists[orgId], id) })),
  ])
  return (state: ListsByOrganization = {}, action: ReduxAction) => reduce(state, action)
}

export const userPrefs = combineSlices<UserPrefsState>({
  lastAccessedOrganizations,
  lastAccessedProjects: buildReducer(
    initLastAccessedProjects,
    addToLastAccessedProjects,
    removeFromLastAccessedProjects,
  ),
  lastAccessedAssets: buildReducer(
    initLastAccessedAssets,
    addToLastAccessedAssets,
    removeFromLastAccessedAssets,
  ),
})

const isItem = (entry: unknown) =>
  isRecord<LastAccessedItem>(entry) &&
  typeof entry.id === 'string' &&
  typeof entry.label === 'string'

/**
 * Other entries pass unchecked as long as one is an item, so [null] fails and [null, a], with a
 * complete, passes.
 */
const isList = (list: unknown): list is LastAccessedList => Array.isArray(list) && list.some(isItem)

export const getValidOrgCache = (list: unknown) => (isList(list) ? list : [])

/**
 * A damaged list costs its own organization alone; the other lists are kept.
 */
export const getValidCache = (lists: unknown): ListsByOrganization =>
  isRecord(lists)
    ? Object.fromEntries(
        Object.entries(lists).filter((entry): entry is [string, LastAccessedList] =>
          isList(entry[1]),
        ),
      )
    : {}
