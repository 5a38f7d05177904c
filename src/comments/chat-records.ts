import type { RecordLink } from '~/core-utilities/links'

/** A chat as the REST API gives it; it has the id of the record that it is about. */
export interface ChatChannel {
  id: string
  /** The organization's id. */
  org: string
  name?: string | null
  target?: RecordLink
  /** The ids of the users who follow it. */
  subscribers?: string[]
  /** The id of its video call, and whether that is running. */
  session?: string
  sessionStarted?: boolean
  /** By the ids of users. */
  sessionParticipants?: Record<string, unknown>
  latestComment?: { author?: string | null; message: string; date: number }
  lastUpdated?: number
  metadata?: { tagName?: string; parentName?: string }
}

/** A person or a team that a message calls by name. */
export interface Callout {
  /** As it stands in the text: "@Ann". */
  token: string
  id: string
  collection: string
  /** Where it stands in the text. */
  idx: number
}

export interface ChatMessage {
  id: string
  type: 'TEXT' | 'IMAGE'
  channel: string
  message?: string
  callouts?: Callout[] | null
  /** In epoch milliseconds. */
  date: number
  author?: { id: string; name?: string; avc?: number; avatarUrl?: string }
  /** Of a picture. */
  url?: string
}
