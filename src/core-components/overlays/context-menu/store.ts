/*
 * Lets any part of the app open a context menu by dispatching an action. One epic passes a
 * finished menu straight to `$contextMenu`. The other first sorts each command by the record it is
 * aimed at, gathers the results in a list of its own, and then shows that list. Neither waits for
 * the user's choice.
 */
import { catchError, filter, tap } from 'rxjs'
import { buildLogger } from '~/core-components/logger'
import { getCollection, getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { makeActionCreator, ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import type { ContextMenuService, MenuEntry, PendingActions } from './context-menu-service'
import type { MenuDescription, MenuTexts } from './menu-texts'

const logger = buildLogger('context-menu')

const PREFIX = 'context-menu'

/** A command for those who hold its permission on the target; without a target, for all. */
export interface PermissionEntry extends MenuEntry {
  target?: object | null
}

export const showContextMenu = makeActionCreator<MenuDescription>(PREFIX, 'show')
export const showContextMenuByPermission = makeActionCreator<
  MenuTexts & { actions: PermissionEntry[] }
>(PREFIX, 'showByPermission')

/**
 * Which method of `$contextMenu` takes a command, by the collection of its target. A new kind of
 * record needs a line here, or its commands are dropped.
 */
const ADD_BY_COLLECTION = {
  organizations: 'addActionByOrg',
  projects: 'addActionByProject',
  tasks: 'addActionByTask',
  'asset-tasks': 'addActionByAssetTask',
} as const

function addEntry(
  $contextMenu: ContextMenuService,
  pending: PendingActions,
  entry: PermissionEntry,
) {
  // The target is split off, since the service gets the record's id instead of the record.
  const { target, ...action } = entry
  // Permission is not looked at here. `showRecordMenu` therefore drops commands that have a
  // permission but no target before they arrive.
  if (!target) return $contextMenu.addAction(pending, action)
  // Nobody can say who may run a command on any other kind of record, so nobody is offered it.
  const add = ADD_BY_COLLECTION[getCollection(target) as keyof typeof ADD_BY_COLLECTION]
  if (add) $contextMenu[add](pending, getId(target) as string, action)
}

const ignoreOutcome = () => {
  // The command has run by itself, or the user has dismissed the menu.
}

/**
 * A rejected promise ends in `ignoreOutcome`; `catchError` sees just what is thrown while the
 * action is handled.
 */
export const onShowContextMenu = injectEpic(['$contextMenu'], (action$, _store, services) =>
  action$.pipe(
    ofType(showContextMenu),
    tap(({ payload }) => void services.$contextMenu.show(payload).catch(ignoreOutcome)),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onShowContextMenu')),
  ),
)

export const onShowContextMenuByPermission = injectEpic(
  ['$contextMenu'],
  (action$, _store, services) =>
    action$.pipe(
      ofType(showContextMenuByPermission),
      tap(({ payload }) => {
        const { $contextMenu } = services
        // A fresh list for each action, so that commands of one menu never turn up in the next.
        const actions: PendingActions = []
        for (const entry of payload.actions) addEntry($contextMenu, actions, entry)
        // `actions` comes after the spread to replace the raw entries of the payload, which still
        // carry their targets.
        $contextMenu.showByPermission({ ...payload, actions }).catch(ignoreOutcome)
      }),
      filter(noActionsEmitted),
      catchError(epicErrorHandler(logger, 'onShowContextMenuByPermission')),
    ),
)

export const epics = [onShowContextMenu, onShowContextMenuByPermission]
