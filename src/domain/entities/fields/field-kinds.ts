import angular from 'angular'
import { serverNow } from '~/core-utilities/server-time'
import type { FieldRecord } from '~/domain/entities/field-record'
import { asLink, linkTo } from '~/domain/entities/links'
import { isServerTimestamp } from '~/platform/realtime-database'
import type { HeldConstraint } from './constraints'
import type { FieldType } from './declaration'
import { holdLink, isSimpleLink, linkDiffers, toLink } from './link-forms'

/** How the fields of one type pass between the database, the instance and the screens. */
interface FieldKind {
  /** What a screen reads. */
  read(current: unknown, constraint: HeldConstraint, owner: FieldRecord): unknown
  /** What is held for a value that a screen assigned. */
  toEdit(assigned: unknown, constraint: HeldConstraint): unknown
  differs(edit: unknown, stored: unknown): boolean
  fromDatabase(data: unknown, constraint: HeldConstraint, owner: FieldRecord): unknown
  toDatabase(held: unknown, constraint: HeldConstraint, owner: FieldRecord): unknown
}

const PLAIN: FieldKind = {
  read: (current) => current,
  toEdit: (assigned) => assigned,
  differs: (edit, stored) => edit !== stored,
  fromDatabase: (data) => data,
  toDatabase: (held) => held,
}

const toDate = (value: unknown) => (typeof value === 'number' ? new Date(value) : value)

const DATE: FieldKind = {
  ...PLAIN,
  read: (current) => (isServerTimestamp(current) ? new Date(serverNow()) : current),
  toEdit: toDate,
  fromDatabase: toDate,
  toDatabase: (held) => (held instanceof Date ? held.getTime() : held),
}

/** Runs a conversion that stored data or a feature may break. */
function convert(owner: FieldRecord, work: () => unknown, otherwise: unknown = null) {
  try {
    return work()
  } catch (error) {
    owner.$class.$$services.report(error, 'DomainValues: an error occurred')
    return otherwise
  }
}

const JSON_DATA: FieldKind = {
  ...PLAIN,
  toEdit: (assigned) => (assigned ? angular.copy(assigned) : null),
  differs: (edit, stored) => !angular.equals(edit, stored),
  fromDatabase: (data, { stringify, hydrator = (text) => text }, owner) =>
    typeof data === 'string'
      ? convert(owner, () => (stringify ? JSON.parse(data) : hydrator(data)))
      : data,
  toDatabase: (held, { stringify, serializer }, owner) =>
    held && (stringify || serializer)
      ? convert(owner, () => (stringify ? JSON.stringify(held) : serializer?.(held as never)))
      : held,
}

const GEO_JSON: FieldKind = {
  ...JSON_DATA,
  fromDatabase: (data, constraint, owner) =>
    JSON_DATA.fromDatabase(data, { ...constraint, stringify: true }, owner),
  toDatabase: (held, _, owner) => (held ? convert(owner, () => JSON.stringify(held), held) : held),
}

/** Reads as the link itself, and takes an instance, a link or, for a simple link, an id. */
const DOMAIN_LINK: FieldKind = {
  ...PLAIN,
  toEdit: (assigned, constraint) =>
    typeof assigned === 'string' && isSimpleLink(constraint)
      ? assigned
      : holdLink(asLink(assigned), constraint),
  differs: linkDiffers,
  fromDatabase: (data, constraint) => holdLink(linkTo(data), constraint) ?? data,
}

const readLinked: FieldKind['read'] = (current, constraint, owner) =>
  owner.$class.$$services.linked.peek(toLink(current, constraint))

/** Reads as the linked record, null while it is not there, and takes an instance alone. */
const DOMAIN: FieldKind = {
  ...DOMAIN_LINK,
  read: readLinked,
  fromDatabase(data, constraint, owner) {
    const held = DOMAIN_LINK.fromDatabase(data, constraint, owner)
    // A screen will want the record soon.
    readLinked(held, constraint, owner)
    return held
  },
  toEdit: (assigned, constraint) => holdLink(linkTo(assigned), constraint),
}

const KINDS: Partial<Record<FieldType, FieldKind>> = {
  Date: DATE,
  JSON: JSON_DATA,
  GeoJSON: GEO_JSON,
  Domain: DOMAIN,
  DomainLink: DOMAIN_LINK,
}

export const kindOf = ({ type }: HeldConstraint) => KINDS[type] ?? PLAIN
