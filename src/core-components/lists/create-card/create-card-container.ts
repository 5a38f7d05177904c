/*
 * Joins a create card to the request that its form sends. Saving dispatches the command, the
 * request's state flows back into the card as props, and a success of the card's own sending is
 * passed on as a signal that closes the form. Since several cards can share one request, a flag
 * per card remembers whether the present run is its own.
 */
import {
  combineLatest,
  distinctUntilChanged,
  filter,
  finalize,
  map,
  type Observable,
  switchMap,
  take,
  tap,
} from 'rxjs'
import { ButtonState } from '~/core-components/enums'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { PropStream } from '~/state/components/fuse'
import type { BuildOnSave } from '~/state/modals/form-modal-containers'
import { watchCommand } from '~/state/requests/button-state'
import type { ReduxRequest } from '~/state/requests/redux-request'
import type { CreateCardProps } from './create-card'

interface CreateCardConfig<Payload, Value> {
  /** The command that creates the record. */
  reduxRequest: ReduxRequest<Payload>
  /** Replaces what happens on saving: sending the form's values. */
  buildOnSave?: BuildOnSave<Payload, Value>
}

type Supplied<Value> = Required<Pick<CreateCardProps<Value>, 'mode' | 'onSave' | 'triggerReset$'>> &
  Pick<CreateCardProps<Value>, 'failure'>

/** Gives a create card the state of its command, and closes its form after each success. */
export const CreateCardContainerHOC =
  <Props extends object, Value extends Payload, Payload = Value>({
    reduxRequest,
    buildOnSave,
  }: CreateCardConfig<Payload, Value>): PropStream<Props, Props & Supplied<Value>> =>
  (state$, dispatch) =>
  (props$) => {
    const { actions } = reduxRequest
    const send =
      buildOnSave?.(state$, dispatch, props$, actions) ??
      ((value: Value) => dispatch(actions.sendRequest(value)))
    // Other cards may send the same command.
    let isOwn = false
    // The flag goes up before the sending, because the state may turn to WORKING while `send` is
    // still running, and the filter below has to find it set by then.
    const onSave = (value: Value) => {
      isOwn = true
      send(value)
    }
    const command$ = watchCommand(state$, reduxRequest)
    const mode$: Observable<ButtonState> = command$.pipe(
      map(({ mode }) => mode),
      distinctUntilChanged(),
    )
    const succeed$ = mode$.pipe(
      filter((mode) => mode === ButtonState.SUCCESS),
      take(1),
    )
    // A run of its own goes START, WORKING, SUCCESS, START: WORKING begins the wait, SUCCESS gives
    // the signal, and START lowers the flag. A run begun by another card finds the flag down at
    // WORKING and is passed over.
    const triggerReset$ = mode$.pipe(
      tap((mode) => {
        if (mode === ButtonState.START) isOwn = false
      }),
      filter((mode) => isOwn && mode === ButtonState.WORKING),
      switchMap(() => succeed$),
    )
    // `onSave` and `triggerReset$` are made once per card and come last, so they win over props of
    // the same name and keep their identity from one drawing to the next.
    return combineLatest([props$, command$]).pipe(
      map(([props, command]) => ({ ...props, ...command, onSave, triggerReset$ })),
      finalize(() => {
        if (isOwn && currentOf(mode$) !== ButtonState.START) dispatch(actions.leaveRequest())
      }),
    )
  }
