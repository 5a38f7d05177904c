import type { MessageKey } from '~/i18n/en'
import type { MenuEntry } from './context-menu-service'
import type { ContextAction, MenuTexts } from './menu-texts'
import { showContextMenuByPermission } from './store'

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
 * Opens the menu of a record. Commands that need a permission are for those who hold it on the target,
 * and for nobody while that is not known. The others are for all.
 */
export const showRecordMenu = (
  title: Pick<MenuTexts, 'titleMessageId' | 'titleMessageParams'>,
  target: object | null,
  entries: readonly MenuEntry[],
) =>
  showContextMenuByPermission({
    ...title,
    cancelMessageId: 'defaults.context.cancel.label',
    actions: entries
      .filter(({ permission }) => !permission || target)
      .map((entry) => (entry.permission ? { ...entry, target } : entry)),
  })
