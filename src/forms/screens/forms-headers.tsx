/*
 * Draws the headers of the two form pages, both on top of OrganizationHeader. Neither keeps any
 * state of its own: texts depend on the props, and presses go straight to the handlers passed in.
 * A missing handler also decides what is shown, as the buttons on the right appear only when
 * theirs is given.
 */
import type { MouseEvent } from 'react'
import { OrganizationHeader } from '~/app/navigation/organization-header'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { FilterInput, useSharedSearch } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'

/**
 * The result is of no interest, so a handler may return a promise or a dispatched action.
 */
type Handler = (event: MouseEvent) => unknown

interface FormsListHeaderProps {
  className?: string
  onFilterChange?(text: string): void
  /** Only for those who may create forms. */
  onClickCreate?: Handler
}

/** Searches an organization's forms, and leads to a new one. */
export function FormsListHeader({
  className,
  onFilterChange,
  onClickCreate,
}: FormsListHeaderProps) {
  // One search element is placed twice below, in the header and in the bar for mobile pages, so
  // both places have the same delay and handler.
  const filter = useSharedSearch(
    <FilterInput searchOnly onChangeDebounce={450} onFilterChange={onFilterChange} />,
  )
  // The fragment keeps the mobile bar beside the header instead of inside it.
  return (
    <>
      <OrganizationHeader
        className={className}
        title={<I18nMessage message="forms.views.list.header.label" />}
        filterComponent={filter}
        headerRightContent={
          onClickCreate && (
            <Button
              className="button button-primary button-floating"
              icon="Plus"
              label={<I18nMessage message="forms.views.create.header.label" />}
              onClick={onClickCreate}
            />
          )
        }
      />
      <div className="Page__mobileFilter">{filter}</div>
    </>
  )
}

interface FormsEditHeaderProps {
  className?: string
  isExistingForm?: boolean
  /**
   * Changes the label of the save button and nothing else. The button can still be pressed, so the
   * handler must cope with a press during a save.
   */
  isSaving?: boolean
  onGoBack?: Handler
  /** Nothing while there is no form. */
  onClickSave?: Handler
  /**
   * Takes effect only together with onClickSave: without that one, the options button is not drawn
   * either.
   */
  onClickOptions?: Handler
}

/** Saves a form while it is built. */
export const FormsEditHeader = ({
  className,
  isExistingForm,
  isSaving,
  onGoBack,
  onClickSave,
  onClickOptions,
}: FormsEditHeaderProps) => (
  <OrganizationHeader
    className={className}
    title={
      <I18nMessage
        message={
          isExistingForm ? 'forms.views.update.header.label' : 'forms.views.create.header.label'
        }
      />
    }
    showBackButton
    onGoBack={onGoBack}
    headerRightContent={
      onClickSave && (
        <>
          <Button
            className="button button-primary"
            label={
              <I18nMessage
                message={isSaving ? 'confirm.button.working.label' : 'default.button.save.label'}
              />
            }
            onClick={onClickSave}
          />
          <OptionsButton onClick={onClickOptions} />
        </>
      )
    }
  />
)
