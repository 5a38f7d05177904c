import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Store } from '../data/store'
import type { Branch, Value } from '../data/value'
import type { Storage } from '../storage/storage'
import type { Model } from './model'
import type { Permission } from './rights/role-table'
import type { SampleCompany } from './samples'

/**
 * All that the server side knows of one area of the app. To add one:
 *
 * 1. Write its record in `features/<feature>.ts` and export it under the file's name.
 * 2. Put it into the list in `features/index.ts`, after those whose records it links to.
 * 3. Run `callers.test.ts` and `deletions.test.ts`: they try all that is new as those who should get at
 *    nothing by it, nor take along what they can't see.
 *
 * A collection needs no more than its fields, what it is part of, and its rights: requests
 * (`/api/<collection>`), queue commands (`<collection>/create`, `delete`, …) and the database then take
 * and refuse the same. Links, statuses, private records, the owners' lists, figures and change channels
 * are declared as well, and by `told` what activity feeds say of them. Commands of a feature's own ask by
 * `demand` and `demandPermission`, write by `addRecord`, `setFields` and `store.write`, and `tell` what
 * else happens. What a feature forgot is told by name at the start.
 */
export interface Feature {
  collections?: Collection[]
  lists?: List[]
  nodes?: DatabaseNode[]
  /** By method name of the queue. */
  commands?: Record<string, Command>
  /** By "METHOD /path/:name"; names become members of the input. */
  routes?: Record<string, Command>
  /** Routes for those who are not signed in, too. */
  openRoutes?: Record<string, Command>
  /** By the first part of the address: what takes or gives files reads the connection itself. */
  doors?: Record<string, Door>
  /** Records of the server itself, written at each start. */
  records?: Record<string, unknown>
  /**
   * What else follows for a user who has got into an organization, a team or a private record, has
   * another role there, or is out of it.
   */
  afterMembership?: (member: Asker) => void
  /** Shows the feature at work in the sample company. */
  samples?: (company: SampleCompany) => void
}

/** What is stored, and what it means. */
export interface StoredModel {
  store: Store
  model: Model
}

/** What rights are judged by. */
export interface Asker extends StoredModel {
  /** Who asks; empty while signed out. */
  uid: string
}

/** What commands work with. */
export interface Surroundings extends StoredModel {
  storage: Storage
  sendMail(address: string, text: string): void
}

export interface Context extends Surroundings, Asker {
  /** Where a caller over HTTP found the server, such as "http://localhost:8100". */
  origin?: string
}

export interface Link {
  id: string
  collection: string
}

export type Input = Record<string, unknown>

/**
 * Does one thing as a whole, whether it was asked for over REST or through the queue. A `Reply` says
 * by its status more than that it is done.
 */
export type Command = (context: Context, input: Input) => unknown

export type Door = (context: Context, request: IncomingMessage, response: ServerResponse) => unknown

export interface Field {
  /**
   * A text is one line; prose is as long as its writer likes. A time is a moment or a span in ms. A link
   * names a record and its collection, an id the record alone. JSON is stored as text and shown as data,
   * and so are places; lists and records are stored as they are.
   */
  type:
    | 'text'
    | 'prose'
    | 'number'
    | 'time'
    | 'boolean'
    | 'link'
    | 'id'
    | 'json'
    | 'place'
    | 'list'
    | 'record'
  /** Where a link or id may lead; a link without it leads anywhere. */
  to?: string | readonly string[]
  /** What requests call it when they name the linked record by its id only. */
  from?: string
  required?: true
  /** The texts or numbers that it may have. */
  among?: readonly (string | number)[]
  /** What a new record starts with. */
  start?: string | number | boolean | (() => string | number | boolean)
  /** Written by the server alone. */
  isFixed?: true
  /**
   * Given when the record is made, and not changed like others; "once known" still by its maker, who
   * asks for it again as no answer came.
   */
  isLasting?: true | 'once known'
}

type Test = (context: Asker, record: Branch, id: string) => boolean | Permission

/**
 * A permission that the caller's role must grant, in the record itself or, for a new one, in what it
 * becomes part of; or a test of its own, which may name the permission that decides.
 */
export type Right = Permission | Test

export interface Rights {
  /** By default those who see the record that it is part of. */
  read?: Right
  create: Right
  update: Right
  delete: Right
}

/** Private records: only the roles that people and teams have in the record itself count there. */
export interface Privacy {
  /** The permission to decide who gets in. */
  access: Permission
  /** The member of the access commands that names the record. */
  idName: string
  /** A link to a record whose privacy goes before its own. */
  template?: string
}

export interface Status {
  by: Right
  /** What is still missing before a record can have it, as an error. */
  lack?: (context: Context, record: Branch, id: string) => Error | null
  /** Whose date and person a record in this status carries: "completed" stands for two fields. */
  marks?: string[]
}

/** The owner's list that a record stands in because of one of its links. */
export interface Belonging {
  link: string
  list: string
  /** The owner's change channel for that list; by default it has the list's name. */
  channel?: string
  value?: (record: Branch, store: Store) => unknown
  when?: (record: Branch) => boolean
  /** The owner's figures that the record is counted in, such as "taskCount". */
  counts?: (record: Branch) => string[]
  /** The record outlives its owner. */
  isLoose?: true
}

/** A list whose entries have one in return; when either record goes, so do both entries. */
export interface MutualList {
  list: string
  with: string
  theirList: string
}

/** Something that has happened to a record, for activity feeds. */
export interface FeedEvent {
  /** Its kind, such as "status_change"; the app knows an icon and a label for each. */
  type: string
  /** The key of its text. */
  msg: string
  /** What that text is filled with; a record by `named`, another text by {msg}, a time by {date}. */
  data: Record<string, unknown>
  feedable: Link
  /** Where it leads, if not to that record. */
  feedTarget?: Link
}

/** What the activity feeds tell of a collection's records, whoever changes them and by whichever way. */
export interface Told {
  /** How the keys of their messages begin. Without it only what they are part of tells of them. */
  messages?: 'projects' | 'tasks' | 'requirements' | 'fulfillments.files'
  /** The fields whose changes are told, each with the words for it. */
  properties?: Record<string, string>
  /** The key of the word for one of them, in the feed of what it is part of. */
  child?: string | ((record: Branch) => string)
  /** In place of "Project … created by …". */
  creation?: (context: Context, record: Branch) => Omit<FeedEvent, 'feedable'>
  /** What an entry on a changed record is about, where the record itself is no word to members. */
  about?: (store: Store, record: Branch) => Link | null
  /** The users who are to do the work: they hear how it stands, whether or not they follow it. */
  doneBy?: (store: Store, record: Branch) => string[]
  /** For records that come along with another one: nobody needs to hear of each. */
  isSilent?: (record: Branch) => boolean
}

export interface Collection {
  name: string
  fields: Record<string, Field>
  /** The link to the record above, whose organization, roles and locks count here too. */
  partOf?: string
  /** The link to the record whose id its own is. No two records that it may lead to have one id. */
  idFrom?: string
  rights: Rights
  privacy?: Privacy
  /** In their order; a new record starts with the first. */
  statuses?: Record<string, Status>
  /** Refuses, by an error, what fields and rights alone would let pass. */
  check?: (context: Context, after: Branch, before: Branch | null, id: string) => void
  belongsTo?: Belonging[]
  mutual?: MutualList[]
  /** Further channels that speak of a changed record; asked before and after the change. */
  channels?: (store: Store, id: string, record: Branch) => [owner: Link, channel: string][]
  /** What else a new record needs, with the request that it was made by. */
  afterCreate?: (context: Context, id: string, input: Input) => void
  /** What else a member's change asks for or leads to; a change of status has its own request. */
  afterUpdate?: (context: Context, id: string, before: Branch, input: Input) => void
  /** For what shall not go with a record that a member deletes. */
  beforeDelete?: (context: Context, id: string) => void
  /** What else follows from a change, whoever made it; null stands for no record. */
  afterChange?: (
    store: Store,
    id: string,
    before: Branch | null,
    after: Branch | null,
    model: Model,
  ) => void
  /** What else follows when others see a record than before, or may do other things there. */
  afterSight?: (store: Store, record: Branch) => void
  /** Members of the REST form only, such as the names of linked records. */
  view?: (context: Context, record: Branch, id: string) => object
  /** How the app calls a record where it speaks of it; by default by its name. */
  nameOf?: (store: Store, record: Branch) => unknown
  /** Where it belongs; follows its name in feeds, which stand anywhere. */
  placeOf?: (store: Store, record: Branch) => string
  told?: Told
  /** Under which name queue commands carry the id. */
  idName?: string
}

/** What stands in a list: a stored record, or one that is made for it alone. */
export type ListEntry = Link & { record?: Branch }

/** A list of the REST API; its path names the parent with ":parent". */
export interface List {
  path: string
  /** By default what stands in the parent's own list of the name that the path ends with. */
  entries?: (context: Context, parent: string, asked: Input) => ListEntry[]
  /** The record that holds the fields to search and sort by; by default the entry's own. */
  named?: (store: Store, record: Branch) => Branch
  searched?: string[]
  /** A field, or what to sort by; "name" by default. */
  sortedBy?: string | ((record: Branch, store: Store) => string | number)
  isLastFirst?: true
  /** What no filter hides. */
  isAlwaysShown?: (record: Branch) => boolean
  /** By name of a filter option: whether a record passes for the option's value. */
  filters?: Record<
    string,
    (record: Branch, option: unknown, context: Context, asked: Input) => boolean
  >
  /** A record's row in the list's export, by column; the input names time zone and date format. */
  row?: (context: Context, record: Branch, input: Input) => Record<string, unknown>
  /** Its path gives the export itself, and no pages. */
  isReport?: true
  /** Takes in one record that was changed on a device, and gives what is stored now. */
  sync?: (context: Context, parent: string, input: Input) => Link | null
}

/** A place in the database outside the collections, and who may do what there. */
export interface DatabaseNode {
  path: string
  read?: (context: Context, keys: Record<string, string>) => boolean
  write?: (
    context: Context,
    keys: Record<string, string>,
    after: () => Value | null,
    before: Value | null,
  ) => boolean
}
