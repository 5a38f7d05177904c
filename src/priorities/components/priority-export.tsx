/*
 * Fills the export dialog for pinned tasks with a header, a line of explanation and the choice of
 * format; the same props go to the frame and to the selector, which keeps them on one export.
 */
import { ExportFormatSelector, ExportModalView } from '~/core-components/list-export/export-dialog'
import { I18nMessage } from '~/core-utilities/i18n'
import type { PinFilter } from '~/priorities/store/pin-filter'
import type { ExportBodyProps } from '~/state/exports/export-handlers'

export const PriorityExport = (props: ExportBodyProps<object, PinFilter>) => (
  <ExportModalView {...props} header="priorities.export.header.label">
    <p>
      <I18nMessage message="priorities.export.subheader.label" />
    </p>
    <ExportFormatSelector {...props} />
  </ExportModalView>
)
