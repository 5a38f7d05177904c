import { type MenuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import type { MessageKey } from '~/i18n/en'
import type { ReduxAction } from '~/state/action'

export interface NavigationOptions {
  dispatch(action: ReduxAction): unknown
  /** The item is one of a list, and becomes the current one on the way. */
  selectFirst: boolean
}

interface Navigable {
  id: string
  name?: string
}

export const buildSelectThenNav =
  <Item>({ dispatch, selectFirst }: NavigationOptions, select: (item: Item) => ReduxAction) =>
  (item: Item, navAction: ReduxAction) => {
    if (selectFirst) dispatch(select(item))
    dispatch(navAction)
  }

type Entry<Item> = [messageId: MessageKey, open: (item: Item) => unknown, permission?: string]

/** Opens the menu of an item: of one of a list, or of the current one. */
export const buildShowOptions =
  <Item extends Navigable>(
    { dispatch, selectFirst }: NavigationOptions,
    collection: string,
    buildEntries: (item: Item, entry: (...entry: Entry<Item>) => MenuEntry) => MenuEntry[],
  ) =>
  (_event: unknown, item?: Item | null) => {
    if (!item) return
    const entry = (...[messageId, open, permission]: Entry<Item>): MenuEntry => ({
      permission,
      action: { messageId, action: () => open(item) },
    })
    const title = {
      titleMessageId: selectFirst
        ? 'default.navigation.context.title.label'
        : 'default.actions.context.title.label',
      titleMessageParams: { name: item.name ?? '' },
    } as const
    dispatch(showRecordMenu(title, { id: item.id, collection }, buildEntries(item, entry)))
  }
