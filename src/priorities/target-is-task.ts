/*
 * Tells whether a target lies in one of the two task collections; a missing target does not.
 */
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'

export const targetIsTask = (target?: { collection?: string | null } | null) =>
  target?.collection === TASK_COLLECTION || target?.collection === ASSET_TASK_COLLECTION
