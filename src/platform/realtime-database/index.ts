export { openRealtimeDatabase, type RealtimeDatabase } from './client'
export {
  DATABASE_EVENTS,
  type DatabaseEvent,
  DatabaseReference,
  DatabaseSnapshot,
  type KeyRange,
  type Snapshot,
} from './reference'
export { isServerTimestamp, SERVER_TIMESTAMP } from './server-timestamp'
export { gotNoAnswer } from './session'
