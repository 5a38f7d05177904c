/*
 * Carries out show, hide and toggle requests with the side menu's `toggle` alone. It asks the menu
 * itself whether it is open, not the store, and skips a request that is already met.
 */
import { catchError, filter, mergeMap } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { hideMenu, showMenu, toggleMenu } from '~/state/menu-actions'

const logger = buildLogger('epics')

/** Opens and closes the side menu as actions ask for it. */
export const onToggleMenu = injectEpic(['$sideMenu'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(hideMenu, showMenu, toggleMenu),
    mergeMap(async ({ type }) => {
      const { $sideMenu } = dependencies
      const isOpen = await $sideMenu.isOpen()
      // For an open menu a show request is needless, for a closed one a hide request. A toggle
      // matches neither and goes through.
      if (type === (isOpen ? showMenu : hideMenu).TYPE) return
      await $sideMenu.toggle()
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onToggleMenu')),
  ),
)
