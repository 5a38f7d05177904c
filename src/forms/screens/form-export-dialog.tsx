/*
 * Asks in which format a form's answers are to be exported: a modal with a heading, a line of
 * explanation and the format choice, both components fed with the same props.
 */
import { ExportFormatSelector, ExportModalView } from '~/core-components/list-export/export-dialog'
import { I18nMessage } from '~/core-utilities/i18n'
import type { ExportBodyProps } from '~/state/exports/export-handlers'

export const FormExportReqs = (props: ExportBodyProps<{ parentId: string; formTitle: string }>) => (
  <ExportModalView {...props} header="forms.export.header.label">
    <p>
      <I18nMessage message="forms.export.subheader.label" />
    </p>
    <ExportFormatSelector {...props} />
  </ExportModalView>
)
