/*
 * Turns a list of commands into the buttons of an action sheet and returns a promise of how the
 * menu ended. A tap closes the sheet and runs the command inside a digest; its result then settles
 * the promise through the menu's `hide` or `cancel`. Leaving the sheet without a command rejects
 * the promise. The latest menu is kept in `active`, through which the service's own `hide` and
 * `cancel` reach it.
 */
import angular from 'angular'
import { showKitOverlay } from '~/platform/kit-overlay'
import { injectable } from '~/platform/services'
import { tellUnopened } from './tell-unopened'

/** What a command gets as its first argument. */
export interface OpenMenu {
  hide(value?: unknown): void
  cancel(reason?: unknown): void
}

export interface MenuCommand {
  label: string
  /** A result that counts as true resolves the menu's promise, any other rejects it. */
  action(menu: OpenMenu, ...args: never[]): unknown
  context?: unknown
  arguments?: unknown[]
  /** Marks the menu's destructive command; of several, the first is it. */
  important?: boolean
}

export interface MenuOptions {
  titleText?: string
  /** Below the title. */
  noteText?: string
  cancelText?: string
  actions: (MenuCommand | null | undefined)[]
  cancelFunction?(): void
}

export interface ContextMenuSheet extends OpenMenu {
  show(options: MenuOptions): angular.IPromise<unknown>
}

/** Draws context menus as sheets of buttons, one at a time. */
export const buildContextMenuSheet = injectable(
  ['$q', '$rootScope', '$toast'],
  ($q, $rootScope, $toast): ContextMenuSheet => {
    // A tapped command leaves this set. Cancelling that menu again later changes nothing, as a
    // promise settles only once.
    let active: OpenMenu | undefined

    const execute = (command: MenuCommand, menu: OpenMenu) => {
      const { action, context, arguments: args } = command
      try {
        // Deep copies, so a command may change its arguments without touching the caller's;
        // `context` is passed as it is.
        const copies = Array.isArray(args) ? angular.copy(args) : []
        const result = action.call(context, menu, ...(copies as never[]))
        // A promise counts as true, so the menu's promise then follows it and may still fail.
        if (result) menu.hide(result)
        else menu.cancel(result)
      } catch (error) {
        menu.cancel(error)
        // Thrown again so that `$apply` also reports it to `$exceptionHandler`.
        throw error
      }
    }

    const show = (options: MenuOptions) => {
      const { titleText, noteText, cancelText, actions, cancelFunction } = options
      active?.cancel()
      const outcome = $q.defer()
      const commands = actions.filter((command) => command != null)
      const destructive = commands.find(({ important }) => important)
      const toButton = (command: MenuCommand) => ({
        text: command.label,
        role: command === destructive ? 'destructive' : undefined,
        handler: () => {
          // First, so that a dialog that the command opens finds the focus where it was.
          sheet.close()
          $rootScope.$apply(() => execute(command, menu))
        },
      })
      const plain = commands.filter((command) => command !== destructive)
      // The destructive command goes last: Delete (important), Edit, Wipe (important) become Edit,
      // Wipe, Delete.
      const buttons = [...plain, ...(destructive ? [destructive] : [])].map(toButton)

      const sheet = showKitOverlay(
        'ion-action-sheet',
        {
          header: titleText,
          subHeader: noteText,
          buttons: [...buttons, { text: cancelText, role: 'cancel' }],
        },
        {
          onLeave: () =>
            $rootScope.$apply(() => {
              cancelFunction?.()
              menu.cancel()
            }),
        },
      )
      const menu: OpenMenu = {
        hide(value) {
          sheet.close()
          outcome.resolve(value)
        },
        cancel(reason) {
          sheet.close()
          outcome.reject(reason)
        },
      }
      // Without this, a sheet that fails to open would leave the caller waiting.
      sheet.opened.catch(menu.cancel)
      tellUnopened($toast, sheet)
      active = menu
      return outcome.promise
    }

    const settle = (way: keyof OpenMenu) => (value?: unknown) => {
      active?.[way](value)
      active = undefined
    }
    return { show, hide: settle('hide'), cancel: settle('cancel') }
  },
)

declare module '~/platform/services' {
  interface Services {
    ContextMenuServiceImpl: ContextMenuSheet
  }
}
