/*
 * Turns a show action into an open dialog and the dialog's outcome into actions or promise calls.
 * A show passes the single-dialog filter, waits in whenLoaded for the component if it is not there
 * yet, and then subscribes to the manager's stream, which opens the dialog. follow translates the
 * result or the cancel reason. A newer show or a route change can win against the loading, but not
 * against a dialog that is already open.
 */
import {
  catchError,
  defer,
  EMPTY,
  filter,
  finalize,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  race,
  share,
  switchMap,
  take,
  tap,
} from 'rxjs'
import { answerMissingCode } from '~/core-utilities/fresh-page'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { fetchAhead } from '~/platform/fetch-ahead'
import { tellWait } from '~/platform/pages/tell-wait'
import { stateChangeSuccess } from '~/platform/router-store'
import type { Services } from '~/platform/services'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { injectEpic } from '~/state/epics/epic'
import { unlessSilent } from '~/state/requests/until-silence'
import { logModalError } from './log-modal-error'
import type { ModalManager } from './modal-manager'
import type { ModalOptions, ModalRecord } from './modal-stack'
import type { ModalActions, OutcomeActions, ShowMeta } from './modal-state'

/**
 * Adds the manager to the known services by declaration merging, so that epics can ask for it by
 * name with its type.
 */
declare module '~/platform/services' {
  interface Services {
    modalManager: ModalManager
  }
}

export interface StoreBoundModalOptions extends ModalOptions, OutcomeActions {}

type Component = ModalRecord['component']

export interface EpicsOptions {
  /** The dialog, once its code is there. */
  modalComponent?: Component
  /** Fetches it at the first show, or ahead of that, once a signed-in member's app is idle. */
  loadComponent?: () => Promise<Component>
  /**
   * Handed to the manager whole. Its outcome actions are defaults, which a show's payload can
   * replace.
   */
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
    // An outcome action without a type fails here, at construction, rather than when a dialog
    // first ends.
    super(options)
    for (const name of OUTCOMES) {
      const action = options.modalOptions?.[name]
      if (action && !action.type)
        throw new Error(`ReactReduxModalEpics modalOptions.${name} must be a redux action`)
    }
    // The epic is an instance field, set once super() has returned, so it cannot be added earlier.
    this.addEpic(this.onShowModal)
  }

  onShowModal = injectEpic(
    ['modalManager', '$toast', '$translate'],
    (action$, _store, dependencies) => {
      let isOpen = false
      // All pages come first: they are declared before the epics run.
      if (this.options.loadComponent) fetchAhead(this.load)
      // Sharing runs the filter once per show for both users of the stream. A show does not
      // overtake itself: its race subscribes while that show is already being handed out, and a
      // Subject gives a value just to those who were there before.
      const show$ = action$.pipe(
        ofType(this.actions.showModal),
        filter(() => !(this.options.isSingle && isOpen)),
        share(),
      )
      const overtaken$ = merge(show$, action$.pipe(ofType(stateChangeSuccess)))
      return show$.pipe(
        mergeMap(({ payload, meta }) => {
          const { modalOptions = {} } = this.options
          const {
            onSuccessAction = modalOptions.onSuccessAction,
            onErrorAction = modalOptions.onErrorAction,
          } = payload
          // Set before the loading starts, so a single dialog also ignores shows that arrive while
          // its code is on the way.
          isOpen = true
          // Deferred because the component may not be loaded yet; create() would throw if it ran
          // at the moment of the show.
          const dialog$ = defer(() => this.create(dependencies.modalManager))
          const outcome$ = this.follow(dialog$, { onSuccessAction, onErrorAction }, meta)
          return this.whenLoaded(outcome$, overtaken$, dependencies, meta).pipe(
            finalize(() => {
              isOpen = false
            }),
          )
        }),
        catchError(epicErrorHandler(this.logger, 'onShowModal epic')),
      )
    },
  )

  private loading?: Promise<Component>

  /**
   * Callers share one promise, so fetching ahead and a show lead to one request. The component is
   * written into the options object that the owner of these epics holds too. A failure clears the
   * promise, so the next show tries again.
   */
  private load = async () => {
    this.loading ??= this.options.loadComponent?.()
    try {
      this.options.modalComponent ??= await this.loading
    } catch (err) {
      this.loading = undefined
      throw err
    }
  }

  /**
   * While its code is on its way, the member may ask for another one or leave the page: then it stays
   * away. The code may be missing: then they are told, and can ask again.
   */
  private whenLoaded(
    outcome$: Observable<ReduxAction>,
    overtaken$: Observable<ReduxAction>,
    services: Pick<Services, '$toast' | '$translate'>,
    { reject }: ShowMeta = {},
  ): Observable<ReduxAction> {
    if (this.options.modalComponent) return outcome$
    const { showModal, hideModal } = this.actions
    const fail = (err: unknown) => {
      this.logger.warn({ err }, `The dialog of ${showModal.TYPE} could not be loaded`)
      answerMissingCode(services)
      reject?.(err)
      return of(hideModal())
    }
    // After a newer show the slice already holds that show's fields, and hiding it would close the
    // wrong dialog. A route change brings no successor, so there the slice is hidden.
    const cancel = ({ type }: ReduxAction) => {
      reject?.(undefined)
      return type === showModal.TYPE ? EMPTY : of(hideModal())
    }
    // Passing fail as the second handler turns a failed load into a stream that hides the slice,
    // so the race gets a stream in either case.
    const loading = unlessSilent(this.load()).then(() => outcome$, fail)
    tellWait(loading)
    // The first to emit wins and the other is dropped. take(1) matters when overtaken$ wins, as it
    // would go on emitting. If A is loading and B is shown, A ends empty and B alone opens.
    return race(loading, overtaken$.pipe(map(cancel))).pipe(
      take(1),
      switchMap((next$) => next$),
    )
  }

  private create(modalManager: ModalManager) {
    const { modalComponent, modalOptions } = this.options
    if (!modalComponent) throw new Error(`${this.actions.showModal.TYPE} has no modalComponent`)
    return modalManager.create(modalComponent, modalOptions)
  }

  /**
   * The result goes to resolve and also, as payload, into the success action: { type: 'SAVED' }
   * with result 5 becomes { type: 'SAVED', payload: 5 }. A cancel becomes the error action if
   * there is one; otherwise it is logged, and reject hears of it just when no success action is
   * set either.
   */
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
