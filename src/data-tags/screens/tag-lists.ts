/*
 * Orders data tags and looks up which of them a record bears, with plain functions that need
 * nothing injected.
 */
import { sortByProperty } from '~/core-utilities/lists'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import type { ReduxListSortOptions } from '~/state/lists/list-state'

export type DataTag = InstanceNamed<'DataTagDomain'>
export type DataTagLink = InstanceNamed<'DataTagLinkDomain'>

/** By the ids of the tags that a record bears. */
export type TagLinksFilter = Readonly<Record<string, true>>

export const DataTagsFilterService = {
  // Links to the tags t1 and t2 give { t1: true, t2: true }. A second link to the same tag changes
  // nothing, and no links give an empty object.
  createTagLinksFilter: (links: LiveObject<DataTagLink>): TagLinksFilter =>
    Object.fromEntries(childrenOf(links).map(({ tag }) => [tag, true])),

  /** Sorts the list itself. */
  sortDataTagsOptions<Tag extends { $id: string }>(
    list: Tag[],
    { currentMethod, property }: ReduxListSortOptions,
  ) {
    // The method "none" goes by the ids and ignores the property. Otherwise a missing property
    // means the name.
    return currentMethod === 'none'
      ? list.sort(sortByProperty('$id', true))
      : list.sort(sortByProperty(property ?? 'name', currentMethod === 'ascending', true))
  },

  /** The tags that the record bears come first. */
  sortByTagLinks: <Tag extends { $id: string }>(tags: readonly Tag[], links: TagLinksFilter) => [
    ...tags.filter(({ $id }) => links[$id]),
    ...tags.filter(({ $id }) => !links[$id]),
  ],
}

declare module '~/platform/services' {
  interface Services {
    DataTagsFilterService: typeof DataTagsFilterService
  }
}
