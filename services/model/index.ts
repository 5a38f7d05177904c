/** What features are made with. */
export { type Branch, isBranch, type Value } from '../data/value'
export * from './feature'
export { doer, feedsOfFollowers, fullNameOf, named, nameOf, tell } from './feeds/tell'
export * from './input'
export * from './links'
export { isEmail, isLine, isTime } from './ranges'
export { showPicture } from './records/fields'
export { collectionOf, demand } from './records/find-record'
export { addRecord, changeRecord, createRecord, deleteRecord, setFields } from './records/records'
export { showLinked, showRecord } from './records/show-record'
export { changeStatus } from './records/statuses'
export { Reply } from './reply'
export { isMember, membersOf, profileIn, roleIn } from './rights/membership'
export {
  demandPermission,
  everyone,
  isLocked,
  isOwn,
  may,
  members,
  nobody,
  orgAround,
  orgOf,
  readLinked,
  seenUntil,
  seesAll,
} from './rights/permissions'
export { demandLettingIn, privateRecordsOf } from './rights/private-access'
export { renewSight } from './rights/renew-sight'
export { assertRoleChange, readRole } from './rights/role-changes'
export { isStronger, PERMISSIONS, type Permission, ROLES, type Role } from './rights/role-table'
export type { SampleCompany } from './samples'
export { denied, explain, invalid, notFound, ServiceError } from './service-error'
