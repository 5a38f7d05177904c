import { ViewHeader } from '~/core-components/view-header'
import { I18nMessage } from '~/core-utilities/i18n'

export const SettingsViewHeader = () => (
  <ViewHeader>
    <I18nMessage message="app.settings.header.label" />
  </ViewHeader>
)
