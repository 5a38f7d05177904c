import { newRecordId } from './record-id'

/** Makes the ids under which records wait that the server does not know yet. */
export const buildQueueIdGenerator = (prefix: string) => () => `${prefix}-${newRecordId()}`
