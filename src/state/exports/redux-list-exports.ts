/*
 * Joins a dialog, the request for a report and the saving of its answer into one unit with
 * actions, a reducer and epics. All of them work on one slice of the state, which `getReportState`
 * finds. Opening the dialog and applying settings fill the slice, and `sendRequest` builds the
 * request from it. A report is saved as a file and then closes the dialog, while an empty one is
 * told of for a while first. Closing puts the whole slice back to its start.
 */
import type { ComponentType } from 'react'
import { catchError, defer, map, type Observable, of, switchMap, takeUntil, timer } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { RequestStatus } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { injectEpic } from '~/state/epics/epic'
import type { FilterData } from '~/state/lists/list-state'
import { ReactReduxModal } from '~/state/modals/react-redux-modal'
import { ReduxRequest } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { isFunction, requireOptions } from '~/state/syncing/options'
import { type ExportBodyProps, supplyHandlers } from './export-handlers'
import {
  type ExportActions,
  type ExportSettings,
  type ExportState,
  type Report,
  ReportFormat,
  type ReportRequest,
} from './export-state'
import { convertToExcel } from './report-file'
import { buildReportFactory, getResponseStatus, type ReportOptions } from './report-request'

type ReduxListExportsOptions<
  Shown extends object,
  FilterOptions,
  Request extends ReportRequest<FilterOptions>,
> = ReportOptions<Request, FilterOptions> & {
  /** Stands before the action types; unique in the app. */
  prefix: string
  /**
   * The modal and the request both read through this, so it must lead to where `reducers.reducer`
   * is mounted.
   */
  getReportState: (rootState: RootState) => ExportState<Shown, FilterOptions>
  /** Without the extension. */
  getFileName: (request: Request) => string
  /** What the report is asked for beside its format. */
  buildRequest: (state: ExportState<Shown, FilterOptions>) => Omit<Request, 'format'>
  /** Changes a report before it becomes a workbook. */
  modifyResponse?: (report: Report) => void
  /** What "Reset" goes back to: the filter of a list on the screen, or what the dialog opens with. */
  getDefaultFilterData: (rootState: RootState) => FilterData<FilterOptions>
  /** Milliseconds for which an empty report is told of. */
  modalCloseDelay?: number
  /**
   * Gives the bare body; its button handlers are added around it by `supplyHandlers`.
   */
  loadComponent: () => Promise<ComponentType<ExportBodyProps<Shown, FilterOptions>>>
  logger: Logger
}

/**
 * `AbstractEpics` can not be created directly, so this gives it a concrete class with nothing
 * added.
 */
class ExportEpics extends AbstractEpics {}

/**
 * In milliseconds, for when `modalCloseDelay` is undefined; a delay of 0 is kept as 0.
 */
const CLOSE_DELAY = 2000

/** Lets the member download a report that the server makes: the dialog, the request and the file. */
export class ReduxListExports<
  Shown extends object = object,
  FilterOptions = object,
  Request extends ReportRequest<FilterOptions> = ReportRequest<FilterOptions>,
> {
  readonly actions: ExportActions<Shown, Request, FilterOptions>
  readonly reducers
  readonly epics: AbstractEpics

  constructor(readonly options: ReduxListExportsOptions<Shown, FilterOptions, Request>) {
    const { prefix, getReportState, getDefaultFilterData, buildRequest, logger } = options
    requireOptions('ReduxListExports', [[isFunction(getReportState), 'getReportState']])
    type State = ExportState<Shown, FilterOptions>

    // The dialog shows all of the slice, not only what its opener brought.
    const modal = new ReactReduxModal<Shown>({
      prefix,
      getState: getReportState as never,
      // `this.actions` is assigned further down in the constructor, so it may be read only inside
      // this function, when the dialog is loaded.
      loadComponent: async () =>
        supplyHandlers(await options.loadComponent(), {
          actions: this.actions,
          getDefaultFilterData,
        }) as never,
      modalOptions: { isLegacy: true, modalProps: { modalClass: '', useScrollWrapper: false } },
      logger,
    })
    const { showModal, hideModal } = modal.actions
    const request = new ReduxRequest<object, Request, State>({
      prefix,
      getState: getReportState,
      requestFactory: buildReportFactory(options),
      // The format comes from the slice, the rest from the option: a slice set to CSV gives `{
      // format: 'CSV', filterData: … }`. The type of the option leaves `format` out, since a value
      // there would win.
      buildRequest: (state) => ({ format: state.format, ...buildRequest(state) }) as Request,
      getResponseStatus,
      // What a closed dialog had asked for is nothing to the next one.
      resetActions: [hideModal],
      logger,
    })
    const { leaveRequest, ...requestActions } = request.actions
    // The settings are merged over the slice, so what they do not name stays: `{ format: 'CSV' }`
    // keeps the filter that the dialog opened with.
    const applyFilter = makeActionCreator<ExportSettings<FilterOptions>>(prefix, 'APPLY_FILTER')
    this.actions = { showModal, hideModal, applyFilter, ...requestActions }

    // Serves both as the state at the start and as what `hideModal` returns to. It has to include
    // the request's fields, or the status of an old request would not be reset with the dialog.
    const initialState = {
      isShowingModal: false,
      format: ReportFormat.XLSX,
      ...request.reducers.initialState,
    } as State
    const reduceDialog = reduceCases<State>([
      on(showModal, (state, shown) => ({ ...state, ...shown, isShowingModal: true })),
      on(hideModal, () => initialState),
      on(applyFilter, (state, settings) => ({ ...state, ...settings })),
    ])
    this.reducers = {
      initialState,
      reducer: (state: State = initialState, action: ReduxAction): State => {
        const next = reduceDialog(state, action)
        // The same reference means that the dialog had no change to make, and then the request's
        // reducer gets the action. An action that changed the dialog's part is not passed on, so
        // one action never changes the slice through both.
        return next === state ? (request.reducers.reducer(state, action) as State) : next
      },
    }

    this.epics = new ExportEpics({ logger })
    this.epics.addEpics([
      this.buildOnRequestSuccess(),
      ...modal.epics.epics,
      ...request.epics.epics,
    ])
  }

  /**
   * Ends a successful request in one of two ways: an empty report waits for the delay, any other
   * is saved, and both then emit `hideModal`. If the file can not be made, `requestError` is
   * emitted instead and the dialog stays open to show it.
   */
  private buildOnRequestSuccess() {
    const { requestSuccess, requestError, hideModal } = this.actions
    const { logger, modalCloseDelay = CLOSE_DELAY } = this.options
    // `services` is not taken apart here, because the record is filled only after the epics have
    // started; `$download` is read when a file is saved.
    return injectEpic(['$download'], (action$, _store, services) => {
      const save = (request: Request, response: unknown): Observable<ReduxAction> =>
        defer(async () => {
          const name = this.options.getFileName(request)
          if (request.format === ReportFormat.CSV)
            return services.$download.downloadBlob(response as Blob, `${name}.csv`)
          // Works on the report in place, so it must come before the conversion. A CSV has already
          // returned above, as a blob with no rows to change.
          this.options.modifyResponse?.(response as Report)
          const file = await convertToExcel(response)
          if (file) services.$download.downloadBlob(file, `${name}.xlsx`)
        }).pipe(
          map(() => hideModal()),
          catchError((err) => {
            // Caught inside `save`, so the outer stream lives on and the next download still
            // works.
            logger.error({ err }, 'The file of a report could not be made')
            return of(requestError({ err }))
          }),
        )
      // `switchMap` drops the waiting of an earlier answer when a new one comes. `takeUntil` ends
      // it when the dialog closes; without that, a late `hideModal` would shut a dialog opened
      // since.
      return action$.pipe(
        ofType(requestSuccess),
        switchMap(({ payload: { status, request, ajaxResponse } }) =>
          (status === RequestStatus.NO_RESULTS
            ? timer(modalCloseDelay).pipe(map(() => hideModal()))
            : save(request, ajaxResponse.response)
          ).pipe(takeUntil(action$.pipe(ofType(hideModal)))),
        ),
        catchError(epicErrorHandler(logger, 'onRequestSuccess')),
      )
    })
  }
}
