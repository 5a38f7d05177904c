import { type FunctionComponent, useEffect, useState } from 'react'
import {
  combineLatest,
  distinctUntilChanged,
  filter,
  ignoreElements,
  isObservable,
  map,
  merge,
  type Observable,
  Subject,
  switchAll,
  tap,
} from 'rxjs'
import type { DialogFormProps } from '~/core-components/entry/form/form-modal'
import { ButtonState } from '~/core-components/enums'
import { createToggleState } from '~/core-components/helpers'
import { newRecordId } from '~/core-utilities/record-id'
import { NO_PAGE } from '~/platform/pages/page-presence'
import { streamed } from '~/state/components/streamed'
import { guardForm } from '~/state/modals/unsaved-entries'
import { type CreateCardLook, CreateCardView } from './create-card-view'

export interface CreateCardProps<Value> extends CreateCardLook {
  onSave(value: Value): void
  /** Why the command has failed. */
  failure?: unknown
  /** Each signal closes the form. */
  triggerReset$?: Observable<unknown>
}

/** Whether the form is shown, and the presses on Save that it hears. */
const openAndClose = <Value,>(props$: Observable<CreateCardProps<Value>>) => {
  const { handler: show, stream: isShown$ } = createToggleState(props$)
  const saves$ = new Subject<void>()
  const handlers = {
    triggerSave$: saves$.asObservable(),
    onTriggerSave: () => saves$.next(),
    onShowForm: () => show(true),
    onHideForm: () => show(false),
  }
  const resets$ = props$.pipe(
    map(({ triggerReset$ }) => triggerReset$),
    filter(isObservable),
    distinctUntilChanged(),
    switchAll(),
    tap(handlers.onHideForm),
    ignoreElements(),
  )
  const card$ = combineLatest([props$, isShown$]).pipe(
    map(([props, showForm]) => ({ ...props, ...handlers, showForm })),
  )
  return merge(card$, resets$)
}

/** The first card of a list, which opens a form for a new record. */
export const CreateCardHOC = <Value, ChildProps extends object = object>(
  Form: FunctionComponent<DialogFormProps<Value, null> & ChildProps>,
  childProps?: ChildProps,
) => {
  /** For as long as the form is open, it is about one record, however often it is sent. */
  const WrappedForm = (props: DialogFormProps<Value, null> & ChildProps) => {
    const [id] = useState(newRecordId)
    const [isDirty, setIsDirty] = useState(false)
    useEffect(() => guardForm(() => isDirty), [isDirty])
    return (
      <Form
        {...props}
        onSave={(value) => props.onSave({ ...value, id })}
        onChangeIsDirty={setIsDirty}
      />
    )
  }
  return streamed(openAndClose<Value>)(
    ({ onSave, failure, triggerSave$, triggerReset$, ...card }) => (
      <CreateCardView {...card}>
        <WrappedForm
          model={null}
          isEditing
          isSaving={(card.mode ?? ButtonState.START) !== ButtonState.START}
          failure={failure}
          onSave={onSave}
          triggerSave$={triggerSave$}
          {...(childProps as ChildProps)}
        />
      </CreateCardView>
    ),
    // What was saved by somebody who has gone on is no longer begun: the form closes out of sight, too.
    NO_PAGE,
  )
}
