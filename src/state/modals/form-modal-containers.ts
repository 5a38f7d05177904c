import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import type { PropStream } from '~/state/components/fuse'
import { type ButtonState, requestToButtonState } from '~/state/requests/button-state'
import type { RecordUpdate } from '~/state/requests/record-requests'
import type { ReduxRequest, ReduxRequestActions } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { ReactReduxModalState } from './modal-state'
import { buildModel$ } from './model-stream'

export type OnSave<Value> = (value: Value) => void

/** Replaces what a form does on saving; built once for each open dialog. */
export type BuildOnSave<Payload, Value, Extra extends unknown[] = []> = (
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
  props$: Observable<object>,
  actions: ReduxRequestActions<Payload>,
  ...extra: Extra
) => OnSave<Value>

interface ContainerOptions<Payload, Value, Extra extends unknown[] = []> {
  reduxRequest: ReduxRequest<Payload>
  buildOnSave?: BuildOnSave<Payload, Value, Extra>
}

interface ModelOptions<Model> {
  getModalState: (rootState: RootState) => ReactReduxModalState & { model?: Model }
}

export interface FormModalFeed<Value> {
  mode: ButtonState
  onSave: OnSave<Value>
}

const withMode = <Payload>(
  props$: Observable<object>,
  state$: Observable<RootState>,
  { options }: ReduxRequest<Payload>,
) => {
  const mode$ = state$.pipe(
    map((state) => requestToButtonState(options.getState(state))),
    distinctUntilChanged(),
  )
  return combineLatest([props$, mode$]).pipe(map(([props, mode]) => ({ ...props, mode })))
}

/** Feeds a form dialog whose values go out as the `body` of the command. */
export const FormModalContainerHOC =
  <Value>({
    reduxRequest,
    buildOnSave,
  }: ContainerOptions<{ body: Value }, Value>): PropStream<object, FormModalFeed<Value>> =>
  (state$, dispatch) =>
  (props$) => {
    const { actions } = reduxRequest
    const onSave: OnSave<Value> =
      buildOnSave?.(state$, dispatch, props$, actions) ??
      ((body) => dispatch(actions.sendRequest({ body })))
    return withMode(props$, state$, reduxRequest).pipe(map((props) => ({ ...props, onSave })))
  }

/** Feeds the form dialog of a new record, whose values are the whole command. */
export const CreateFormModalContainerHOC =
  <Value, Model = unknown, Payload = Value>({
    reduxRequest,
    getModalState,
    buildOnSave,
  }: ContainerOptions<Payload, Value> & ModelOptions<Model>): PropStream<
    object,
    FormModalFeed<Value> & { model: Model | null }
  > =>
  (state$, dispatch) =>
  (props$) => {
    const { actions } = reduxRequest
    const { model$ } = buildModel$<Model>({ state$, getModalState })
    const onSave: OnSave<Value> =
      buildOnSave?.(state$, dispatch, props$, actions) ??
      ((value) => dispatch(actions.sendRequest(value as unknown as Payload)))
    return combineLatest([withMode(props$, state$, reduxRequest), model$]).pipe(
      map(([props, model]) => ({ ...props, model: model ?? null, onSave })),
    )
  }

/** Feeds the form dialog of an existing record: the command is told of the record too. */
export const UpdateFormModalContainerHOC =
  <Value, Model extends { id: string }>({
    reduxRequest,
    getModalState,
    buildOnSave,
  }: ContainerOptions<RecordUpdate<Value>, Value, [Observable<Model | undefined>]> &
    ModelOptions<Model>): PropStream<object, FormModalFeed<Value> & { model: Model | undefined }> =>
  (state$, dispatch) =>
  (props$) => {
    const { actions } = reduxRequest
    const { model$ } = buildModel$<Model>({ state$, getModalState })
    let edited: Model | undefined
    const onSave: OnSave<Value> =
      buildOnSave?.(state$, dispatch, props$, actions, model$) ??
      ((body) => dispatch(actions.sendRequest({ body, data: edited as Model })))
    return combineLatest([withMode(props$, state$, reduxRequest), model$]).pipe(
      map(([props, model]) => {
        edited = model
        return { ...props, model, onSave }
      }),
    )
  }
