/*
 * Shows a dialog for choosing one person or team, or nobody. A `target` leads to the members it is
 * open to, and without one the people under `parentId` are offered. Both lists get the same
 * selector props, and a choice ends in `onSuccess` or `onCancel`.
 */
import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import { stopPropagation } from '~/core-components/helpers'
import { I18nMessage } from '~/core-utilities/i18n'
import type { PeopleRecord } from '~/personnel/people-record'
import type { PeopleChoice } from '~/personnel/store/people-choice'
import type { ModalBodyProps } from '~/state/modals/modal-hoc'
import { MemberSelector } from './member-selector'
import { PeopleSelectorList } from './people-selector-list'

type PeopleSelectorModalProps = Partial<PeopleChoice> &
  Pick<ModalBodyProps, 'onSuccess' | 'onCancel'>

export const PeopleSelectorModalComponent = ({
  className,
  onSuccess,
  onCancel,
  parentId,
  target,
  filter,
  filterOptions,
  selected,
  nullable,
  nullLabel,
  useSimple,
}: PeopleSelectorModalProps) => {
  // `useSelection` must be on for the row of nobody to appear when `nullable` is set. A `selected`
  // of null then marks that row, while undefined marks none.
  const selector = {
    ...{ filter, filterOptions, selected, nullable, nullLabel, useSimple },
    useSelection: true,
    onClickItem: (_event: unknown, record?: PeopleRecord | null) => onSuccess(record),
    // Choosing nobody reports null, whereas the close button calls `onCancel` with no argument.
    // Keep the two apart: null is a choice, undefined is none.
    onClickNullItem: () => onCancel(null),
  }
  return (
    // biome-ignore lint/a11y: only keeps clicks from the backdrop, which would close the dialog
    <div
      className={clsx('right-slide-modal card full-height-flex modal-auto-centered', className)}
      onClick={stopPropagation}
    >
      <div className="ModalHeader">
        <I18nMessage message="personnel.select.header.label" />
      </div>
      {target ? (
        <MemberSelector {...selector} target={target} />
      ) : (
        <PeopleSelectorList {...selector} parentId={parentId} />
      )}
      <div className="button-bar fixed-bottom-modal">
        <Button
          className="button"
          label={<I18nMessage message="default.close.label" />}
          onClick={() => onCancel()}
        />
      </div>
    </div>
  )
}
