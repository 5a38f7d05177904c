import type angular from 'angular'
import type { ContextMenuSheet } from '~/core-components/overlays/kit-bindings/context-menu-sheet'
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import type { PermissionsService } from '~/core-utilities/permissions'
import { onPageLeave } from '~/platform/pages/page-leave'
import { injectable, type Services } from '~/platform/services'
import {
  type ContextAction,
  type MenuDescription,
  type MenuTexts,
  NO_ACTIONS,
  type Translate,
  translateMenu,
} from './menu-texts'

/** A command without the record that its permission is asked of. */
export interface MenuEntry {
  permission?: string
  action: ContextAction
}

/** What a check leaves in the place of a command. */
type Nothing = null | undefined | false | 0 | ''

/** Commands of which some still wait for the answer to a permission check. */
export type PendingActions = (ContextAction | Nothing | angular.IPromise<ContextAction | Nothing>)[]

type AddAction = (pending: PendingActions, action: MenuEntry) => void
type AddActionBy = (pending: PendingActions, id: string, action: MenuEntry) => void

export interface ContextMenuService extends Pick<ContextMenuSheet, 'hide' | 'cancel'> {
  /** Resolves with what the chosen command gives; rejects when that counts as false or no command is chosen. */
  show(menu: MenuDescription): angular.IPromise<unknown>
  /** Waits for the pending commands first, and leaves out those that gave nothing. */
  showByPermission(menu: MenuTexts & { actions: PendingActions }): angular.IPromise<unknown>
  addAction: AddAction
  addWebBuildAction: AddAction
  addPhoneBuildAction: AddAction
  addActionByOrg: AddActionBy
  addActionByProject: AddActionBy
  addActionByTask: AddActionBy
  addActionByAssetTask: AddActionBy
}

declare module '~/platform/services' {
  interface Services {
    $contextMenu: ContextMenuService
  }
}

type Check = Extract<keyof PermissionsService, `check${string}`>

/** Opens the menu of an item's commands, with only those that the user may run. */
export const buildContextMenuService = injectable(
  ['$injector', '$q', '$transitions', 'ContextMenuServiceImpl'],
  ($injector, $q, $transitions, sheet): ContextMenuService => {
    let latestRequest = 0
    const overtake = () => {
      latestRequest += 1
      return latestRequest
    }
    onPageLeave($transitions, () => {
      overtake()
      sheet.cancel()
    })

    const translate: Translate = (key, params) => {
      try {
        return $injector.get<Services['$translate']>('$translate').text(key, params)
      } catch (error) {
        console.warn(`$contextMenu could not translate "${key}"`, error)
        return key
      }
    }

    const show = (menu: MenuDescription) => {
      overtake()
      return sheet.show(translateMenu(menu, translate))
    }

    const addAction: AddAction = (pending, { action }) => void pending.push($q.resolve(action))

    const addWhenAllowed =
      (check: Check): AddActionBy =>
      (pending, id, { permission = '', action }) => {
        if (!$injector.has('$permissions')) return
        const permissions = $injector.get<PermissionsService>('$permissions')
        pending.push(
          permissions[check](id, permission).then(
            (isAllowed) => (isAllowed ? action : null),
            () => null,
          ),
        )
      }

    return {
      show,
      showByPermission({ actions, ...texts }) {
        if (!actions) return $q.reject(new Error(NO_ACTIONS))
        const request = overtake()
        return $q.all<ContextAction | Nothing>(actions).then((found) => {
          // The user has gone on meanwhile: no menu may open under the finger.
          if (request !== latestRequest) return $q.reject()
          return show({
            ...texts,
            actions: found.filter((action) => !!action),
          })
        })
      },
      hide: sheet.hide,
      cancel: sheet.cancel,
      addAction,
      addWebBuildAction: (...added) => isWebBuild() && addAction(...added),
      addPhoneBuildAction: (...added) => isPhoneBuild() && addAction(...added),
      addActionByOrg: addWhenAllowed('checkOrganizationPermission'),
      addActionByProject: addWhenAllowed('checkProjectPermission'),
      addActionByTask: addWhenAllowed('checkTaskPermission'),
      addActionByAssetTask: addWhenAllowed('checkAssetTaskPermission'),
    }
  },
)
