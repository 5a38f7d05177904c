export interface FeedLink {
  id: string
  collection: string
  /** What the record was called when the entry was written. */
  value?: string
}

/** Something that has happened, as the server writes it into a feed. */
export interface FeedEntry {
  id: string
  /** The kind of event, such as "status_change". */
  type: string
  /** The key of its text. */
  msg: string
  /** What the text is filled with, by name. */
  data?: Record<string, unknown>
  /** The record that it happened to. */
  feedable?: FeedLink
  /** The record to go to, unless it is the same. */
  feedTarget?: FeedLink | true
  date: number
}

/** The same, ready to be shown. */
export interface ShownEntry extends FeedEntry {
  /** Classes of its icon. */
  icon: string
  /** A word for the kind of record; nothing is said of other kinds. */
  tagName?: string
  message?: string
}

/** Whose feed it is. */
export interface FeedOwner {
  id: string
  collection: string
}

export const getFeedTarget = ({ feedTarget, feedable }: Omit<FeedEntry, 'id'>) =>
  feedTarget && feedTarget !== true ? feedTarget : feedable
