import type { DomainClass, DomainInstance, InstanceNamed } from '~/domain/entities'
import type { LiveObject } from '~/domain/realtime'

/** How a record's own list names a tag that it bears. */
export interface TagEntry {
  $id: string
  name: string
  /** The id of the record's answers; absent where the tag asks nothing. */
  response?: string
}

/** A record whose class keeps a list of tags. */
export interface Taggable extends DomainInstance {
  $getDataTagsList(): LiveObject<InstanceNamed<'DataTagLinkDomain'>>
  $getDataTagsRelations(): LiveObject<TagEntry>
}

export const isTaggableClass = (Class: DomainClass | null): Class is DomainClass =>
  Boolean(Class && '$getDataTagsList' in Class)
