/*
 * Draws the bar above the list of members, with a way back, a button that adds and a button for
 * further options. It keeps no state and decides nothing: each click goes straight to the handler
 * that was passed in, and every handler may be left out.
 */
import type { MouseEvent } from 'react'
import { OrganizationHeader } from '~/app/navigation/organization-header'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { I18nMessage } from '~/core-utilities/i18n'

/**
 * The result is ignored, so a handler may just as well return a promise.
 */
type Handler = (event: MouseEvent) => unknown

interface MembersHeaderProps {
  className?: string
  onGoBack?: Handler
  onClickCreate?: Handler
  onClickOptions?: Handler
}

/** Leads from the members to new ones. */
export const OrganizationViewMembersHeader = ({
  className,
  onGoBack,
  onClickCreate,
  onClickOptions,
}: MembersHeaderProps) => (
  <OrganizationHeader
    className={className}
    title={<I18nMessage message="invites.manage.header.label" />}
    showBackButton
    onGoBack={onGoBack}
    headerRightContent={
      <>
        <Button
          className="button button-primary"
          icon="Plus"
          label={<I18nMessage message="default.add.label" />}
          onClick={onClickCreate}
        />
        <OptionsButton onClick={onClickOptions} />
      </>
    }
  />
)
