/*
 * Asks a member which side to keep for each value that two people changed, and resolves to the
 * answers in the order of the conflicts. Values are first turned into words, so the dialog itself
 * handles text alone. A conflict that is lost offers no choice: it shows the member's own text for
 * copying and counts as answered with theirs. Cancelling resolves to undefined instead of
 * rejecting.
 */
import { useId, useState } from 'react'
import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'
import { isRecord } from '~/core-utilities/is-record'
import { getAsString } from '~/core-utilities/links'
import { type Conflict, DELETED, type NamedConflict } from '~/domain/merge-edit'
import type { Services } from '~/platform/services'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { type ModalBodyProps, ModalHOC } from '~/state/modals/modal-hoc'
import { ReactModal } from '~/state/modals/modal-wrappers'
import './conflict-dialog.css'

type Side = keyof Conflict<unknown>

/**
 * In the order in which the choices are drawn; each side is also the key under which its value is
 * read from the conflict.
 */
const SIDES = [
  ['mine', 'conflict.mine.label'],
  ['theirs', 'conflict.theirs.label'],
] as const

interface QuestionProps {
  conflict: NamedConflict
  chosen?: Side
  onChoose(side: Side): void
}

const Question = ({ conflict, chosen, onChoose }: QuestionProps) => {
  // Radio buttons exclude each other by name. An id for each question keeps a choice in one from
  // clearing that in another, even where two conflicts share a label.
  const name = useId()
  return (
    <fieldset className="Conflict">
      <legend className="input-label">
        {typeof conflict.label === 'string' ? (
          <I18nMessage message={conflict.label} />
        ) : (
          conflict.label.text
        )}
      </legend>
      {conflict.isLost && (
        <p
          className="Conflict__text selectable"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: without a mouse it is scrolled and copied, too
          tabIndex={0}
          onFocus={({ currentTarget: text }) => {
            // Reached by keyboard, the whole text is selected, ready to be copied. A click with
            // the mouse does not usually match :focus-visible, so a selection made by dragging is
            // left as it is.
            if (text.matches(':focus-visible')) getSelection()?.selectAllChildren(text)
          }}
        >
          {String(conflict.mine)}
        </p>
      )}
      {(conflict.isLost ? [] : SIDES).map(([side, label]) => (
        <label key={side} className="Conflict__choice">
          <input
            type="radio"
            name={name}
            checked={chosen === side}
            onChange={() => onChoose(side)}
          />
          <span>
            <span className="Conflict__side">
              <I18nMessage message={label} />
            </span>
            <span className="Conflict__text">{String(conflict[side])}</span>
          </span>
        </label>
      ))}
    </fieldset>
  )
}

/**
 * An empty list counts as all lost, as every() is true of nothing.
 */
const isAllLost = (conflicts: readonly NamedConflict[]) => conflicts.every(({ isLost }) => isLost)

/** Shows what two members have made of the same values, and has the one who saves choose for each. */
const buildConflictDialog = (conflicts: readonly NamedConflict[]) =>
  ModalHOC(ReactModal, ({ onSuccess, onCancel }: ModalBodyProps<Side[]>) => {
    // Keyed by the index of the conflict; an index that is missing has not been answered.
    const [chosen, setChosen] = useState<Partial<Record<number, Side>>>({})
    // Lost conflicts are answered from the start, so they cannot hold back the button. For one
    // lost and one open conflict this begins as ['theirs', undefined], and saving stays disabled
    // until the second is chosen.
    const sides = conflicts.map(({ isLost }, index) => (isLost ? 'theirs' : chosen[index]))
    const isLost = isAllLost(conflicts)
    return (
      <Modal className="dialog-card">
        <ModalHeader modalHeaderLabel={<I18nMessage message="conflict.header.label" />} />
        <ModalContent>
          <p>
            <I18nMessage message={isLost ? 'conflict.lost.message' : 'conflict.message'} />
          </p>
          {conflicts.map((conflict, index) => (
            <Question
              // biome-ignore lint/suspicious/noArrayIndexKey: they stay as they are, and may share a name
              key={index}
              conflict={conflict}
              chosen={sides[index]}
              onChoose={(side) => setChosen({ ...chosen, [index]: side })}
            />
          ))}
        </ModalContent>
        <ModalFooter>
          <Button className="button" onClick={() => onCancel()}>
            <I18nMessage message="default.cancel.label" />
          </Button>
          <Button
            className="button button-primary"
            disabled={sides.includes(undefined)}
            onClick={() => onSuccess(sides as Side[])}
          >
            <I18nMessage message={isLost ? 'default.okay.label' : 'default.save.label'} />
          </Button>
        </ModalFooter>
      </Modal>
    )
  })

/** A value in words. */
function describe(value: unknown, $translate: Services['$translate']): string {
  // Compared first, since the marker is no value to be put into words by the steps below.
  if (value === DELETED) return $translate.text('conflict.deleted.label')
  if (typeof value === 'boolean')
    return $translate.text(value ? 'default.yes.label' : 'default.no.label')
  // Each part is described by itself, so a list of true and null becomes the words for yes and for
  // none, with a comma between.
  if (Array.isArray(value)) return value.map((part) => describe(part, $translate)).join(', ')
  const text = isRecord(value) ? getAsString(value) : String(value ?? '')
  // Null, undefined and an empty string end up here as empty text and get the label for none. Zero
  // does not: it has become '0', which is truthy.
  return text || $translate.text('conflict.none.label')
}

export function openConflictDialog(
  modalManager: Services['modalManager'],
  $translate: Services['$translate'],
  conflicts: readonly NamedConflict[],
) {
  // Only the two values are replaced; label and isLost pass through, and the order stays, as the
  // answers are matched to the conflicts by index.
  const described = conflicts.map(({ mine, theirs, ...conflict }) => ({
    ...conflict,
    mine: describe(mine, $translate),
    theirs: describe(theirs, $translate),
  }))
  // Any rejection, of which cancelling is the usual one, becomes undefined, so callers have to
  // tell that from a list of sides.
  return modalManager
    .open<Side[]>(buildConflictDialog(described), {
      isLegacy: true,
      // With what was deleted its page may go.
      keepOpenOnNav: isAllLost(conflicts),
    })
    .catch(() => undefined)
}
