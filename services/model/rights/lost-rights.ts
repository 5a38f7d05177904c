import type { Change } from '../../data/tree'
import { isEra } from '../../identity/accounts'

/** Whoever loses a membership, or stands outside of what becomes private, no longer sees it. */
const isRight = (path: string) => path.includes('/links/members') || path.endsWith('/isPrivate')

/** Whether somebody who is connected may have lost a right or their session. */
export const mayEndRights = (changes: readonly Change[]) =>
  changes.some(([path]) => isRight(path) || isEra(path))
