/*
 * Builds the headers of the personnel pages for a person, a team and the team types. Each one
 * gives its title and buttons to `PersonnelHeader`, which adds the way back. The pages decide by
 * props what a button does; only going back is dispatched from here.
 */
import type { MouseEvent, ReactNode } from 'react'
import { OrganizationHeader } from '~/app/navigation/organization-header'
import { stateGoBack } from '~/app/navigation/router-actions'
import { personnelStates } from '~/app/navigation/state-names'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { useStoreContext } from '~/state/components/fuse'

type Handler = (event: MouseEvent) => unknown

interface PersonnelHeaderProps {
  title: MessageKey
  /** The buttons at the right. */
  children?: ReactNode
}

/** Leads back to the people of the organization. */
function PersonnelHeader({ title, children }: PersonnelHeaderProps) {
  // Comes from the store context and not from a prop, so these headers must be drawn where that
  // context is provided.
  const { dispatch } = useStoreContext()
  // The same state for each header that is built on this one; a change here moves the back button
  // of them all.
  const state = personnelStates.personnelHome
  return (
    <OrganizationHeader
      title={<I18nMessage message={title} />}
      showBackButton
      onGoBack={() => dispatch(stateGoBack({ state }))}
      headerRightContent={children}
    />
  )
}

/**
 * Takes the key of a message, not a finished text, and translates it when drawn.
 */
const WordButton = ({ label, onClick }: { label: MessageKey; onClick?: Handler }) => (
  <Button className="button" label={<I18nMessage message={label} />} onClick={onClick} />
)

interface PersonDetailsHeaderProps {
  showEdit?: boolean
  onClickEdit?: Handler
}

/**
 * `showEdit` alone decides whether the button is drawn. Left undefined it counts as false, so a
 * page has to ask for the button.
 */
export const PersonnelViewPersonDetailsHeader = ({
  showEdit,
  onClickEdit,
}: PersonDetailsHeaderProps) => (
  <PersonnelHeader title="personnel.individuals.profile.header.label">
    {showEdit && <WordButton label="default.edit.label" onClick={onClickEdit} />}
  </PersonnelHeader>
)

interface TeamDetailsHeaderProps extends PersonDetailsHeaderProps {
  onClickOptions?: Handler
}

/**
 * The options button does not depend on `showEdit`: somebody who gets no edit button still has the
 * options.
 */
export const PersonnelViewTeamDetailsHeader = ({
  showEdit,
  onClickEdit,
  onClickOptions,
}: TeamDetailsHeaderProps) => (
  <PersonnelHeader title="teams.details.header.label">
    {showEdit && <WordButton label="default.edit.label" onClick={onClickEdit} />}
    <OptionsButton onClick={onClickOptions} />
  </PersonnelHeader>
)

/**
 * Has no flag like `showEdit`; a page that draws this header gets the create button with it.
 */
export const PersonnelViewTeamTypesHeader = ({ onClickCreate }: { onClickCreate?: Handler }) => (
  <PersonnelHeader title="teams.types.manage.header.label">
    <WordButton label="default.create.button.label" onClick={onClickCreate} />
  </PersonnelHeader>
)
