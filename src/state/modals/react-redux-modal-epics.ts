import { catchError, EMPTY, filter, finalize, mergeMap, type Observable, of, tap } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { injectEpic } from '~/state/epics/epic'
import { logModalError } from './log-modal-error'
import type { ModalManager } from './modal-manager'
import type { ModalOptions, ModalRecord } from './modal-stack'
import type { ModalActions, OutcomeActions, ShowMeta } from './modal-state'

declare module '~/platform/services' {
  interface Services {
    modalManager: ModalManager
  }
}

export interface StoreBoundModalOptions extends ModalOptions, OutcomeActions {}

export interface EpicsOptions {
  /** Read at the first show. */
  modalComponent?: ModalRecord['component']
  modalOptions?: StoreBoundModalOptions
  /** A show while the dialog is open changes what it shows, and opens no second one. */
  isSingle?: boolean
  logger: Logger
}

const OUTCOMES = ['onSuccessAction', 'onErrorAction'] as const

/** Opens the dialog whenever its slice is asked to show, and passes its outcome on. */
export class ReactReduxModalEpics<Shown> extends AbstractEpics {
  constructor(
    private readonly actions: ModalActions<Shown>,
    private readonly options: EpicsOptions,
  ) {
    super(options)
    for (const name of OUTCOMES) {
      const action = options.modalOptions?.[name]
      if (action && !action.type)
        throw new Error(`ReactReduxModalEpics modalOptions.${name} must be a redux action`)
    }
    this.addEpic(this.onShowModal)
  }

  onShowModal = injectEpic(['modalManager'], (action$, _store, dependencies) => {
    let dialog$: Observable<unknown> | undefined
    let isOpen = false
    return action$.pipe(
      ofType(this.actions.showModal),
      filter(() => !(this.options.isSingle && isOpen)),
      mergeMap(({ payload, meta }) => {
        dialog$ ??= this.create(dependencies.modalManager)
        const { modalOptions = {} } = this.options
        const {
          onSuccessAction = modalOptions.onSuccessAction,
          onErrorAction = modalOptions.onErrorAction,
        } = payload
        isOpen = true
        return this.follow(dialog$, { onSuccessAction, onErrorAction }, meta).pipe(
          finalize(() => {
            isOpen = false
          }),
        )
      }),
      catchError(epicErrorHandler(this.logger, 'onShowModal epic')),
    )
  })

  private create(modalManager: ModalManager) {
    const { modalComponent, modalOptions } = this.options
    if (!modalComponent)
      throw new Error(`"${this.actions.showModal.TYPE}" came before its modalComponent was set`)
    return modalManager.create(modalComponent, modalOptions)
  }

  private follow(
    dialog$: Observable<unknown>,
    { onSuccessAction, onErrorAction }: OutcomeActions,
    { resolve, reject }: ShowMeta = {},
  ): Observable<ReduxAction> {
    const logError = logModalError(this.logger, 'onShowModal modal')
    return dialog$.pipe(
      tap((result) => resolve?.(result)),
      mergeMap((payload) => (onSuccessAction ? of({ ...onSuccessAction, payload }) : EMPTY)),
      catchError((reason) => {
        if (onErrorAction) return of({ ...onErrorAction, payload: reason })
        if (!onSuccessAction) reject?.(reason)
        return logError(reason)
      }),
    )
  }
}
