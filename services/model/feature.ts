import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Store } from '../data/store'
import type { Branch, Value } from '../data/value'
import type { Model } from './model'

/** What commands and rights work with. */
export interface Surroundings {
  store: Store
  model: Model
  sendMail(address: string, text: string): void
}

export interface Context extends Surroundings {
  /** Who asks; empty while signed out. */
  uid: string
}

export interface Link {
  id: string
  collection: string
}

export type Input = Record<string, unknown>
export type Right = (context: Context, record: Branch, id: string) => boolean

/** Does one thing as a whole, whether it was asked for over REST or through the queue. */
export type Command = (context: Context, input: Input) => unknown

export type Door = (context: Context, request: IncomingMessage, response: ServerResponse) => unknown

export interface Field {
  type: 'text' | 'number' | 'boolean' | 'link' | 'json'
  required?: true
  /** What a new record starts with. */
  start?: string | number | boolean | (() => string | number | boolean)
  /** Written by the server alone. */
  isFixed?: true
  /** Given when the record is made, and never changed. */
  isLasting?: true
  /** For a link that requests name by the id only: the member's name, and what it links to. */
  from?: string
  to?: string
}

/** The owner's list that a record stands in because of one of its links. */
export interface Belonging {
  link: string
  list: string
  /** The owner's change channel for that list; by default it has the list's name. */
  channel?: string
  value?: (record: Branch) => unknown
  when?: (record: Branch) => boolean
  /** The record outlives its owner. */
  isLoose?: true
}

export interface Collection {
  name: string
  fields: Record<string, Field>
  belongsTo?: Belonging[]
  rights: Record<'read' | 'create' | 'update' | 'delete', Right>
  statuses?: string[]
  /** Members of the REST form only, such as the names of linked records. */
  view?: (context: Context, record: Branch, id: string) => object
  /** Further channels that speak of a changed record. */
  channels?: (store: Store, id: string) => string[]
  /** Lists of linked records that clients keep themselves. */
  openLists?: string[]
  /** What else a new record needs. */
  afterCreate?: (context: Context, id: string, input: Input) => void
  /** Under which name queue commands carry the id. */
  idName?: string
}

/** A list of the REST API; its path names the parent with ":parent". */
export interface List {
  path: string
  entries: (context: Context, parent: string) => Link[]
  /** The record that holds the fields to search and sort by; by default the entry's own. */
  named?: (store: Store, record: Branch) => Branch
  searched?: string[]
  sortedBy?: string
  /** By name of a filter option: whether a record passes for the option's value. */
  filters?: Record<string, (record: Branch, option: unknown) => boolean>
  /** A record's row in the list's export, by column; the input names time zone and date format. */
  row?: (context: Context, record: Branch, input: Input) => Record<string, unknown>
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
    after: Value | null,
    before: Value | null,
  ) => boolean
}

/** All that the server side knows of one area of the app. */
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
}
