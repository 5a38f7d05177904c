import { clsx } from 'clsx'
import { useCallback, useEffect, useRef, useState } from 'react'
import type { Observable } from 'rxjs'
import type { ViewMode } from '~/core-components/enums'
import { useBegunWork, useLatest, useTimer } from '~/core-components/helpers'
import { RowWindow } from '~/core-components/lists/list'
import { IonKeyboardAttach } from '~/core-components/page/layout'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import type { FormField } from '~/forms/fields/form-field'
import { useRetryLoad } from '~/state/lists/containers/retry-context'
import { findChanges, getResponseValue, type ResponseModel, serializeModel } from './answer-values'
import { FormFieldResponse } from './form-field-response'

/** In ms: a burst of presses saves once. */
const SAVE_DELAY = 300

const NO_FIELDS: readonly FormField[] = []

/** Changed answers by the ids of their questions. */
type Edits = ReadonlyMap<string, unknown>

export interface FormResponseProps<Model extends ResponseModel> {
  className?: string
  model?: Model | null
  isEditing?: boolean
  isSaving?: boolean
  /** Of what the answers come from. */
  mode?: ViewMode
  /** Each signal asks for the changed answers. */
  triggerSave$?: Observable<unknown>
  onSave?(model: Model, entered: Readonly<Record<string, unknown>>): void
  /** Called in its place when nothing has changed. */
  onCancel?(): void
  onIsDirtyChange?(isDirty: boolean): void
  /** What was entered earlier and not saved: editing begins with it. */
  draft?: Readonly<Record<string, unknown>>
  /** Is given what has to be kept until it is saved, after every change. */
  onDraftChange?(draft: Readonly<Record<string, unknown>>): void
  /** Keeps the last question clear of the phone's keyboard. */
  useKeyboardPadding?: boolean
}

/** What differs from the response, also where its question was deleted meanwhile. */
function findEntered(model: ResponseModel & { fields: readonly FormField[] }, edits: Edits): Edits {
  const asked = new Set(model.fields.map(({ id }) => id))
  const lost = [...edits].filter(([id]) => !asked.has(id))
  return new Map([...findChanges(model, edits), ...lost])
}

/** What was entered since editing began; other questions, and the end of editing, drop it. */
function useEdits(
  fields: readonly FormField[],
  isEditing: boolean,
  draft: FormResponseProps<ResponseModel>['draft'],
) {
  const begin = (): Edits => new Map(isEditing ? Object.entries(draft ?? {}) : [])
  const [state, setState] = useState(() => ({ fields, isEditing, edits: begin() }))
  let { edits } = state
  if (state.fields !== fields || state.isEditing !== isEditing) {
    edits = begin()
    setState({ fields, isEditing, edits })
  }
  const change = useCallback(
    (fieldId: string, value: unknown) =>
      setState((before) => ({ ...before, edits: new Map(before.edits).set(fieldId, value) })),
    [],
  )
  return [edits, change] as const
}

/** Saves what stood in the form at the last press, also when the form goes away meanwhile. */
function useSaveSignals(triggerSave$: Observable<unknown> | undefined, prepare: () => () => void) {
  const latest = useLatest(prepare)
  const timer = useTimer()
  useEffect(() => {
    let save: (() => void) | undefined
    const run = () => {
      const due = save
      save = undefined
      due?.()
    }
    const listening = triggerSave$?.subscribe(() => {
      save = latest.current()
      timer.start(SAVE_DELAY, run)
    })
    return () => {
      listening?.unsubscribe()
      run()
    }
  }, [triggerSave$, latest, timer])
}

/** Whoever began to edit goes on at the first field, not at the button that ends it. */
function useFocusOnBegin(isEditing: boolean) {
  const form = useRef<HTMLDivElement>(null)
  const wasEditing = useRef(isEditing)
  useEffect(() => {
    if (isEditing && !wasEditing.current) form.current?.focus({ preventScroll: true })
    wasEditing.current = isEditing
  }, [isEditing])
  return form
}

const BaseFormResponseView = <Model extends ResponseModel>({
  className,
  model,
  isEditing = false,
  isSaving,
  mode,
  triggerSave$,
  onSave,
  onCancel,
  onIsDirtyChange,
  draft,
  onDraftChange,
  useKeyboardPadding,
  keyboardHeight,
}: FormResponseProps<Model> & { keyboardHeight: number }) => {
  const fields = Array.isArray(model?.fields) ? (model.fields as FormField[]) : NO_FIELDS
  const [edits, change] = useEdits(fields, isEditing, draft)
  const stored = fields.map((field, index) => getResponseValue(field, model?.responses?.[index]))
  const changes = findEntered({ fields, responses: model?.responses }, edits)
  const isDirty = changes.size > 0
  const form = useFocusOnBegin(isEditing)
  const retryLoad = useRetryLoad()

  const latestDirtyChange = useLatest(onIsDirtyChange)
  useEffect(() => latestDirtyChange.current?.(isDirty), [isDirty, latestDirtyChange])
  useBegunWork(isDirty)

  const keepDraft = useLatest(() => onDraftChange?.(Object.fromEntries(changes)))
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what the member enters is kept
  useEffect(() => {
    if (isEditing && fields.length > 0) keepDraft.current()
  }, [edits, isEditing, keepDraft])
  useSaveSignals(triggerSave$, () =>
    isDirty && model
      ? () => onSave?.(serializeModel(fields, changes, model) as Model, Object.fromEntries(changes))
      : () => onCancel?.(),
  )

  return (
    <div
      ref={form}
      tabIndex={-1}
      className={clsx('FormResponse', className)}
      style={useKeyboardPadding && keyboardHeight ? { marginBottom: keyboardHeight } : undefined}
    >
      <RowWindow>
        {fields.map((field, index) => (
          <FormFieldResponse
            key={field.id}
            field={field}
            value={changes.has(field.id) ? changes.get(field.id) : stored[index]}
            isEditing={isEditing}
            isSaving={isSaving}
            onChange={change}
          />
        ))}
      </RowWindow>
      {mode && <StatusOverlayComponent mode={mode} {...retryLoad} />}
    </div>
  )
}

/** The answers to a form, to read or to edit. Its owner saves them. */
export const FormResponse = IonKeyboardAttach(BaseFormResponseView) as <
  Model extends ResponseModel,
>(
  props: FormResponseProps<Model>,
) => React.ReactNode
