import type { MessageKey } from '~/i18n/en'
import type { ContextAction } from './menu-texts'
import type { PermissionEntry } from './store'

/** A command without the record that its permission is asked of. */
export type MenuEntry = Omit<PermissionEntry, 'target'>

/** The command as the part of a menu; no part where the app has no such action. */
export const menuEntry = (
  messageId: MessageKey,
  action: (() => unknown) | false | undefined,
  permission?: string,
  more?: Partial<ContextAction>,
): MenuEntry[] =>
  action ? [{ permission, action: { messageId, action, ...more } as ContextAction }] : []

/** Changes to finished work need a permission of their own. */
export const whenLocked = (isLocked: boolean, permission: string) =>
  isLocked ? `${permission}_locked` : permission

/**
 * Commands that need a permission are for those who hold it on the target, and for nobody while that is
 * not known. The others are for all.
 */
export const withTarget = (entries: readonly MenuEntry[], target: object | null) =>
  entries
    .filter(({ permission }) => !permission || target)
    .map((entry): PermissionEntry => (entry.permission ? { ...entry, target } : entry))
