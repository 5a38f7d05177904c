/*
 * Draws the row of a form requirement: status, name, how much is filled in, a comment mark, and a
 * send button while there are unsaved answers that may still be sent. `supply` joins the row's
 * props with store state: it finds the draft whose record has the model's id, and watches the
 * answer lock only while such a draft exists. The view then works out from `draft` and `lock`
 * which note and button to show. A press on the button dispatches `sendAnswers` with that draft.
 */
import type { CSSProperties } from 'react'
import { combineLatest, distinctUntilChanged, map, of, switchMap } from 'rxjs'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { IconButton } from '~/core-components/buttons/button'
import { ListItem, Row } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { Unsent } from '~/core-components/marks/unsent'
import { I18nComponent } from '~/core-utilities/i18n'
import type { AnswerDraft } from '~/forms/answer-draft'
import { sendAnswers } from '~/forms/store/answer-drafts'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { watchAnswerLock } from '~/requirements/components/form/answer-lock'
import type { FormRequirement } from '~/requirements/requirement-record'
import { fuse, type PropStream } from '~/state/components/fuse'
import { useStatusNote } from '~/tasks/components/status/status-note'
import type { RequirementHandler } from './file-actions'
import { RequirementStatus } from './requirement-status'

interface FormRequirementItemProps {
  model: FormRequirement
  className?: string
  /** How many buttons the rows of files have: so all chat marks stand in one column. */
  fileWays: number
  onClick: RequirementHandler
  onContextMenu: RequirementHandler
}

/**
 * What the view gets: the row's own props, passed through untouched, and the three values that
 * `supply` adds to them.
 */
interface FormRequirementFace extends FormRequirementItemProps {
  /** What was entered and not saved. */
  draft?: AnswerDraft
  /** The message key of why it can't be saved any more. */
  lock?: string
  onSend(draft: AnswerDraft): void
}

const SendButton = I18nComponent(
  ({
    title,
    draft,
    onSend,
  }: Required<Pick<FormRequirementFace, 'draft' | 'onSend'>> & { title: string }) => (
    <IconButton
      isFramed
      className="RequirementItem__action"
      icon="Upload"
      title={title}
      disabled={draft.isSending}
      onClick={() => onSend(draft)}
    />
  ),
  [{ prop: 'title', code: 'default.save.label' }],
)

const FormRequirementItemView = ({
  model,
  className,
  fileWays,
  draft,
  lock,
  onSend,
  onClick,
  onContextMenu,
}: FormRequirementFace) => {
  // A missing number shows as a dash, so metrics with only `formFieldComplete: 3` read "3 / -",
  // and no metrics at all read "- / -".
  const { formFieldComplete = '-', formFieldTotal = '-' } = model.metrics ?? {}
  // A lock takes the button away but leaves the note, so the user still learns that something is
  // unsaved. A refused draft without a lock keeps its button and can be sent again.
  const canSend = draft && !lock
  // The send button uses up one of the button places of the file rows. With `fileWays` 2 and a
  // draft to send, one place is left to fill; with `fileWays` 0 the result is -1, which is why the
  // spacer is drawn only above zero.
  const freeWays = fileWays - (canSend ? 1 : 0)
  const note = useStatusNote(
    model,
    draft && (
      <Unsent
        message={
          lock || draft.refusal ? 'forms.answers.unsaved.label' : 'forms.answers.waiting.label'
        }
      />
    ),
  )
  return (
    <ListItem
      className={className}
      bindParam={model}
      onClick={onClick as never}
      onContextMenu={onContextMenu as never}
    >
      <Row
        className="RequirementItem double-line"
        lead={<RequirementStatus model={model} />}
        name={model.name}
        line={note ?? model.description}
        count={
          <IconText icon="Form">
            {formFieldComplete} / {formFieldTotal}
          </IconText>
        }
        trail={
          <>
            <CommentIndicator chatId={model.id} collection={model.collection} />
            {canSend && <SendButton draft={draft} onSend={onSend} />}
            {freeWays > 0 && (
              <span
                className="RequirementItem__free"
                style={{ '--free': freeWays } as CSSProperties}
              />
            )}
          </>
        }
      />
    </ListItem>
  )
}

const supply: PropStream<FormRequirementItemProps, FormRequirementFace> = (state$, dispatch) => {
  // The comparison has to come before `Object.values`, which builds a new array on each call:
  // placed after it, two results would never be equal and each store change would reach the rows.
  const drafts$ = state$.pipe(map(getAnswerDrafts), distinctUntilChanged(), map(Object.values))
  // Made outside the inner function, so the view gets the same function with each new set of
  // props.
  const onSend = (draft: AnswerDraft) => void dispatch(sendAnswers(draft))
  return (props$) => {
    const model$ = props$.pipe(map(({ model }) => model))
    // Gives `undefined` when no draft belongs to this form. Drafts are compared by reference, so a
    // change to another form's draft ends here.
    const draft$ = combineLatest([model$, drafts$]).pipe(
      map(([{ id }, drafts]) => drafts.find(({ record }) => record.id === id)),
      distinctUntilChanged(),
    )
    // Most rows have nothing to save, and need not know.
    const lock$ = draft$.pipe(
      map(Boolean),
      distinctUntilChanged(),
      switchMap((hasDraft) => (hasDraft ? watchAnswerLock(model$) : of(undefined))),
    )
    // Nothing is drawn until all three streams have given a value; for a row without a draft,
    // `of(undefined)` gives the lock's value at once.
    return combineLatest([props$, draft$, lock$]).pipe(
      map(([props, draft, lock]) => ({ ...props, draft, lock, onSend })),
    )
  }
}

/** A form that a task asks for, how much of it is filled in, and whether some of that is not saved. */
export const FormRequirementItem = fuse(supply)(FormRequirementItemView)
