import {
  type ExportBodyProps,
  ExportFormatSelector,
  ExportModalView,
  setExportDialog,
} from '~/core-components/list-export/export-dialog'
import { I18nMessage } from '~/core-utilities/i18n'
import { formResponseRequirementExports } from '~/forms/store/form-export'

const FormExportReqs = (props: ExportBodyProps<{ parentId: string; formTitle: string }>) => (
  <ExportModalView {...props} header="forms.export.header.label">
    <p>
      <I18nMessage message="forms.export.subheader.label" />
    </p>
    <ExportFormatSelector {...props} />
  </ExportModalView>
)

setExportDialog(formResponseRequirementExports, FormExportReqs)
