/*
 * Draws the header of the settings view, with its title translated.
 */
import { ViewHeader } from '~/core-components/page/view-header'
import { I18nMessage } from '~/core-utilities/i18n'

export const SettingsViewHeader = () => (
  <ViewHeader>
    <h1 className="ViewHeader__title">
      <I18nMessage message="app.settings.header.label" />
    </h1>
  </ViewHeader>
)
