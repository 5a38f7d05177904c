import { combineLatest, map, type Observable } from 'rxjs'
import { getId, type RecordLink } from '~/core-utilities/links'
import type { PropStream } from '~/state/components/fuse'
import { type CommandStand, watchCommand } from '~/state/requests/button-state'
import type { RecordUpdate } from '~/state/requests/record-requests'
import type { ReduxRequest, ReduxRequestActions } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { FormPlace } from './form-place'
import { type DraftOptions, keepDraft } from './keep-draft'
import { buildModel$ } from './model-stream'

/** As the server would refuse it. */
const CHANGED_MEANWHILE = { status: 409 }

/** Nobody waits any more for the outcome of a save that goes out once its dialog has left. */
type OnSave<Value> = (value: Value, isLeft?: boolean) => void

/** Replaces what a form does on saving; built once for each open dialog. */
export type BuildOnSave<Payload, Value, Extra extends unknown[] = []> = (
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
  props$: Observable<object>,
  actions: ReduxRequestActions<Payload>,
  ...extra: Extra
) => OnSave<Value>

interface FormModalSupply<Value> extends CommandStand {
  onSave: OnSave<Value>
}

/** Supplies a form dialog whose values go out as the `body` of the command. */
export const FormModalContainerHOC =
  <Value>({
    reduxRequest,
    buildOnSave,
  }: {
    reduxRequest: ReduxRequest<{ body: Value }>
    buildOnSave?: BuildOnSave<{ body: Value }, Value>
  }): PropStream<object, FormModalSupply<Value>> =>
  (state$, dispatch) =>
  (props$) => {
    const { actions } = reduxRequest
    const onSave: OnSave<Value> =
      buildOnSave?.(state$, dispatch, props$, actions) ??
      ((body) => dispatch(actions.sendRequest({ body })))
    return combineLatest([props$, watchCommand(state$, reduxRequest)]).pipe(
      map(([props, command]) => ({ ...props, ...command, onSave })),
    )
  }

export interface DialogOptions<Shown, Value, Payload> extends DraftOptions<Shown, Payload> {
  /** Makes the body of the command from the form's values and from what the dialog is about. */
  buildBody?: (value: Value, shown: Shown, organizationId: string | null) => object
  /** Where the record is kept that the dialog edits. */
  collection?: string
}

/** The record that a show may bring for its form. */
export type ModelOf<Shown> = 'model' extends keyof Shown ? Shown['model'] : never

export interface FormDialogSupply<Value, Model> extends FormModalSupply<Value> {
  model: Model | null
  place?: FormPlace
  collection?: string
  /** Takes the changed fields as they were typed, with each press on Save and again before `onSave`. */
  onDraft?(draft: object): void
  /** Called in place of `onSave` when the save needs its member, who has left the dialog. */
  onStuck?(): void
}

const supplyDialog =
  <Shown, Value extends object, Payload>(
    { buildBody = (value) => value, collection, ...options }: DialogOptions<Shown, Value, Payload>,
    toPayload: (body: object, shown: Shown, newId: string) => Payload,
    buildOnSave: (
      model$: Observable<ModelOf<Shown> | undefined>,
      ...given: Parameters<BuildOnSave<Payload, Value>>
    ) => OnSave<Value> | undefined,
  ): PropStream<object, FormDialogSupply<Value, ModelOf<Shown>>> =>
  (state$, dispatch) =>
  (props$) => {
    const { reduxRequest, getModalState } = options
    const { model$ } = buildModel$<ModelOf<Shown>>({ state$, getModalState })
    const kept = keepDraft(options, state$, dispatch)
    const { actions, shown, newId, organizationId, onDraft } = kept
    const send = (value: Value, isLeft?: boolean) => {
      const payload = toPayload(buildBody(value, shown, organizationId), shown, newId)
      dispatch(actions.sendRequest(payload, { isLeft }))
    }
    const onStuck = () => {
      const sent = actions.sendRequest(toPayload({}, shown, newId))
      dispatch(actions.requestError({ err: CHANGED_MEANWHILE }, { sent, isLeft: true }))
    }
    const onSave = buildOnSave(model$, state$, dispatch, props$, actions) ?? send
    const { model = null } = shown as { model?: ModelOf<Shown> }
    const { projectId } = shown as { projectId?: string }
    const { project } = Object(model) as { project?: RecordLink }
    const place: FormPlace = { organizationId, projectId: projectId ?? getId(project) }
    return combineLatest([props$, watchCommand(state$, reduxRequest)]).pipe(
      map(([props, command]) => ({
        ...props,
        ...command,
        model,
        place,
        collection,
        onSave,
        onDraft,
        onStuck,
      })),
    )
  }

/** Supplies the form dialog of a new record, whose body is the whole command. */
export const CreateFormModalContainerHOC = <Shown extends object, Value extends object>({
  buildOnSave,
  ...options
}: DialogOptions<Shown, Value, object> & { buildOnSave?: BuildOnSave<object, Value> }) =>
  supplyDialog(
    options,
    (body, _shown, id) => ({ ...body, id }),
    (_model$, ...given) => buildOnSave?.(...given),
  )

/** Supplies the form dialog of an existing record: the command is told of the record too. */
export const UpdateFormModalContainerHOC = <
  Shown extends { model: { id: string } },
  Value extends object,
>({
  buildOnSave,
  ...options
}: DialogOptions<Shown, Value, RecordUpdate<object>> & {
  buildOnSave?: BuildOnSave<RecordUpdate<object>, Value, [Observable<ModelOf<Shown> | undefined>]>
}) =>
  supplyDialog(
    options,
    (body, { model }) => ({ body, data: model }),
    (model$, ...given) => buildOnSave?.(...given, model$),
  )
