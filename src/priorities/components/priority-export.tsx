import {
  type ExportBodyProps,
  ExportFormatSelector,
  ExportModalView,
  setExportDialog,
} from '~/core-components/list-export/export-dialog'
import { I18nMessage } from '~/core-utilities/i18n'
import { reduxListExports } from '~/priorities/store/pin-export'
import type { PinFilter } from '~/priorities/store/pin-filter'

const PriorityExport = (props: ExportBodyProps<object, PinFilter>) => (
  <ExportModalView {...props} header="priorities.export.header.label">
    <p>
      <I18nMessage message="priorities.export.subheader.label" />
    </p>
    <ExportFormatSelector {...props} />
  </ExportModalView>
)

setExportDialog(reduxListExports, PriorityExport)
