/*
 * Opens AngularJS dialogs and turns their closing into promises. A request is checked, its
 * template loaded if need be, and then a `LegacyDialog` is registered on the stack, given a
 * controller and shown. Closing always starts with `dialog.hide()`; when the fade is over, the
 * dialog's scope hears `MODAL_HIDDEN`, and that listener does the clearing up. The flag
 * `isSettling` tells a close that brings its own outcome from one by Escape or backdrop, which
 * rejects with `null`.
 */
import type angular from 'angular'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { isRecord } from '~/core-utilities/is-record'
import { setModalOpen } from '~/platform/dialogs/modal-open'
import { onPageLeave } from '~/platform/pages/page-leave'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { phoneBridge } from '~/platform/phone-bridge'
import { type Services, withServices } from '~/platform/services'
import basicSelector from './basic-selector.html?raw'
import { LegacyDialog, type LegacyDialogOptions } from './legacy-dialog'

export interface LegacyModalOptions extends Partial<LegacyDialogOptions> {
  template?: string
  /** Wins over `template`. */
  templateUrl?: string
  /** By its registered name, or as a constructor. */
  controller?: string | angular.IControllerConstructor
  /** Also puts the controller on the dialog's scope, under this name. */
  controllerAs?: string
  /** Named values for the controller. */
  locals?: Record<string, unknown>
}

/** What a dialog's own controller gets as `$modal`. */
export interface ModalHandle {
  hide<Result>(result?: Result): angular.IPromise<Result>
  cancel<Reason>(reason?: Reason): angular.IPromise<Reason>
  /** False while another dialog covers it, such as one that picks a date for it. */
  isOnTop(): boolean
}

/**
 * `modal` gives the dialog once it has been opened, whereas `result` settles only after it has
 * closed.
 */
interface OpenedModal<Result> {
  result: angular.IPromise<Result>
  modal: angular.IPromise<LegacyDialog>
}

const DEFAULTS: LegacyDialogOptions = {
  animation: 'slide-in-up',
  focusFirstInput: !isPhoneBuild(),
  clickOutsideToClose: true,
  escapeToClose: true,
}

const NO_OPTIONS = '$modal.show called with invalid arguments. You must specify an options object.'
const NO_TEMPLATE = '$modal.show: Creating modal without a template specified!'
const NO_LIST = '$modal.showBasicSelector requires {Object} locals containing {Function} loadList'

const SELECTOR_LOCALS = {
  header: (header: unknown) => (typeof header === 'string' ? header : 'default.selector.header'),
  // An object without an own `toString` still inherits the function of that name, so a check for a
  // missing value would not do: the function is not a string and becomes 'toString'.
  toString: (name: unknown) => (typeof name === 'string' ? name : 'toString'),
  currentValue: (value: unknown) => value ?? null,
  currentFilter: (value: unknown) => value ?? null,
}

const NEEDS = [
  '$q',
  '$controller',
  '$compile',
  '$rootScope',
  '$timeout',
  '$templateRequest',
  '$transitions',
  '$exceptionHandler',
] as const

type Needs = Pick<Services, (typeof NEEDS)[number]>

/** Opens the dialogs of the legacy layer: a template, a controller, and a promise of the result. */
export class ModalService {
  /** The open dialogs, the top one last. */
  stack: LegacyDialog[] = []
  private nextId = 0

  constructor(private readonly services: Needs) {}

  register(dialog: LegacyDialog) {
    dialog.$$id = this.nextId++
    // Replaces the array instead of changing it, so a loop over the old stack is not disturbed
    // while dialogs come and go.
    this.setStack([...this.stack, dialog])
    return dialog.$$id
  }

  deregister(dialog: LegacyDialog) {
    this.setStack(this.stack.filter((other) => other !== dialog))
  }

  closeLastOpened() {
    // Does nothing on an empty stack. Since this bypasses the handle, the result of that dialog is
    // rejected with `null` unless it was already closing with another.
    this.stack.at(-1)?.hide()
  }

  show = <Result = unknown>(options: LegacyModalOptions) => this.showModal<Result>(options).result

  /**
   * Reports failures through the promises instead of throwing: a refusal gives the same rejected
   * promise as `result` and as `modal`.
   */
  showModal = <Result = unknown>(options: LegacyModalOptions): OpenedModal<Result> => {
    const { $q, $templateRequest, $exceptionHandler } = this.services
    const refuse = (reason: unknown) => {
      const refused = $q.reject(reason)
      return { result: refused, modal: refused }
    }
    if (!isRecord(options)) return refuse(new Error(NO_OPTIONS))
    const { template, templateUrl } = options
    try {
      if (templateUrl) {
        const opened = $templateRequest(templateUrl).then((markup) => this.open(markup, options))
        // The inner `result` is itself a promise, so this one adopts it and stays pending until
        // the dialog has closed, not just until the template has come.
        return {
          result: opened.then(({ result }) => result as angular.IPromise<Result>),
          modal: opened.then(({ dialog }) => dialog),
        }
      }
      if (!template) return refuse(new Error(NO_TEMPLATE))
      const { result, dialog } = this.open<Result>(template, options)
      return { result, modal: $q.resolve(dialog) }
    } catch (error) {
      $exceptionHandler(error, `$modal.showModal ${Object.keys(options)}`)
      return refuse(error)
    }
  }

  /** Picks one entry of a list; `locals.loadList` gives the list. */
  showBasicSelector = <Result = unknown>(config: LegacyModalOptions) => {
    // The caller's settings come last and may replace the controller; only the standard
    // `SelectController` insists on `locals`.
    const options = {
      template: basicSelector,
      controller: 'SelectController',
      animation: 'slide-in-right',
      ...config,
    }
    const { locals } = options
    // Completes the caller's object in place. Unlike `showModal`, a missing `locals` throws at
    // once.
    if (locals && isRecord(locals))
      for (const [name, complete] of Object.entries(SELECTOR_LOCALS))
        locals[name] = complete(locals[name])
    else if (options.controller === 'SelectController') throw new Error(NO_LIST)
    return this.show<Result>(options)
  }

  private setStack(stack: LegacyDialog[]) {
    this.stack = stack
    // Stays true until the last dialog has gone, so closing one of two keeps the page marked as
    // covered.
    setModalOpen('legacy', stack.length > 0)
  }

  private open<Result>(markup: string, options: LegacyModalOptions) {
    const { $q, $controller, $transitions } = this.services
    const { controller = class {}, controllerAs, locals } = options
    const dialog = new LegacyDialog(markup, { ...DEFAULTS, ...options }, this.services)
    const outcome = $q.defer<Result>()
    let isSettling = false

    // The flag is set before the fade starts, so that the `MODAL_HIDDEN` listener, which runs
    // before this callback, does not reject with `null` first. The returned promise resolves with
    // the value even for `cancel`; only `outcome` is rejected. When two closings overlap, the
    // first to settle counts.
    const closeWith = (settle: (value: never) => void) => (value?: unknown) => {
      isSettling = true
      return dialog.hide().then(() => {
        settle(value as never)
        return value
      })
    }
    const leave = closeWith(outcome.reject)
    const handle = {
      hide: closeWith(outcome.resolve),
      cancel: (reason) => {
        dialog.cancelSaves()
        return leave(reason)
      },
      isOnTop: () => this.stack.at(-1) === dialog,
    } as ModalHandle

    const stopWatchingPage = onPageLeave($transitions, () => {
      // Whoever had entered something was asked, and has given it up, also when it is on its way.
      if (!isSettling && dialog.hasEntries()) dialog.cancelSaves()
      leave()
    })
    // Undoes everything `open` set up, both after a fade and after a failed start. Without the
    // first step a closed dialog would go on reacting to route changes.
    const end = () => {
      stopWatchingPage()
      this.deregister(dialog)
      dialog.remove()
    }
    dialog.scope.$on(VIEW_EVENTS.MODAL_HIDDEN, () => {
      end()
      if (!isSettling) outcome.reject(null)
      phoneBridge.keyboard?.hide()
    })

    try {
      // Registered before its controller is built, so `isOnTop()` already holds true in the
      // constructor. The controller in turn comes before `show`, so that the template is compiled
      // against a filled scope.
      this.register(dialog)
      // `$scope` and `$modal` stand after the locals, so locals of the same names cannot replace
      // them.
      const built = $controller(controller as string, {
        ...locals,
        $scope: dialog.scope,
        $modal: handle,
      })
      if (controllerAs) Object.assign(dialog.scope, { [controllerAs]: built })
      dialog.show()
    } catch (error) {
      // A controller that throws leaves a registered dialog that was not shown; with no fade to
      // wait for, it is taken down directly.
      end()
      outcome.reject(error)
    }
    return { dialog, result: outcome.promise }
  }
}

declare module '~/platform/services' {
  interface Services {
    $modal: ModalService
    $templateRequest: angular.ITemplateRequestService
  }
}

export const buildModalService = withServices(NEEDS, (services) => new ModalService(services))
