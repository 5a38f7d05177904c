/*
 * Turns a menu described by message keys into the plain texts that the menu sheet takes.
 * `translateMenu` settles title, cancel label and note, and sends each command through
 * `translateCommand`. The translating function is passed in, so nothing here holds state.
 */
import type {
  MenuCommand,
  MenuOptions,
} from '~/core-components/overlays/kit-bindings/context-menu-sheet'
import type { MessageKey } from '~/i18n/en'
import type { MessageParams } from '~/platform/translation'

/** One command of a menu. Its label is given by a message key, or as it is. */
export type ContextAction = Omit<MenuCommand, 'label'> &
  (
    | { messageId: MessageKey; messageParams?: MessageParams }
    | { messageId?: undefined; label: string }
  )

export interface MenuTexts {
  titleMessageId?: MessageKey
  titleMessageParams?: MessageParams
  titleText?: string
  cancelMessageId?: MessageKey
  cancelText?: string
}

export interface MenuDescription extends MenuTexts {
  actions: ContextAction[]
}

export type Translate = (key: MessageKey, params?: MessageParams) => string

export const NO_ACTIONS = 'Called Context Menu with no actions specified!'
const NO_LABEL = 'called $contextMenu.show() with a missing label or message ID'

const translateCommand = (command: ContextAction, translate: Translate): MenuCommand => {
  if (!command.messageId) return command as MenuCommand
  // `messageId` is taken out, while `messageParams` stays among the others. The label comes last
  // so that it wins over one already there.
  const { messageId, ...others } = command
  return { ...others, label: translate(messageId, command.messageParams) }
}

/** The menu with the texts that its message keys stand for. */
export function translateMenu(menu: MenuDescription, translate: Translate): MenuOptions {
  const { actions, titleMessageId, titleMessageParams, cancelMessageId } = menu
  // A missing list is an error of the caller and throws; an empty one is allowed and gets a note
  // below.
  if (!actions) throw new Error(NO_ACTIONS)
  // A key wins over a ready text, also when both are given.
  const titleText = titleMessageId ? translate(titleMessageId, titleMessageParams) : menu.titleText
  const cancelText = cancelMessageId ? translate(cancelMessageId) : menu.cancelText
  if (!titleText) console.warn(NO_LABEL, menu)
  if (!cancelText) console.warn(NO_LABEL, menu)
  return {
    titleText,
    // Who opened it would wonder what is missing.
    ...(!actions.length && { noteText: translate('context.defaults.empty.message') }),
    cancelText: cancelText || translate('context.defaults.cancel.label'),
    actions: actions.map((action) => translateCommand(action, translate)),
  }
}
