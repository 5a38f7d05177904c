/*
 * Wraps the body of an export dialog in a component that turns its buttons into actions on the
 * store. The modal's props and the export's slice pass through as they are, and the handlers stand
 * after them, so they win over props of the same name. Applying and downloading dispatch directly,
 * while a reset first works out the default filter.
 */
import type { ComponentType, MouseEvent } from 'react'
import { currentOf } from '~/core-utilities/streams/current-of'
import { useStoreContext } from '~/state/components/fuse'
import type { FilterData } from '~/state/lists/list-state'
import type { StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import type { RootState } from '~/state/root-state'
import {
  type ExportActions,
  type ExportSettings,
  type ExportState,
  ReportFormat,
} from './export-state'

interface ExportHandlers<FilterOptions> {
  onApply(settings: ExportSettings<FilterOptions>): void
  onReset(event: MouseEvent): void
  onDownload(): void
}

/** What the dialog of an export is given: the slice of the export, and what can be done. */
export type ExportBodyProps<Shown, FilterOptions = object> = ExportState<Shown, FilterOptions> &
  ExportHandlers<FilterOptions> &
  Pick<StoreBoundModalProps, 'className' | 'onClose'>

interface ExportUnit<Shown, Request, FilterOptions> {
  actions: ExportActions<Shown, Request, FilterOptions>
  getDefaultFilterData: (rootState: RootState) => FilterData<FilterOptions>
}

/** Gives the dialog of an export what its buttons do. */
export const supplyHandlers =
  <Shown, Request, FilterOptions>(
    Body: ComponentType<ExportBodyProps<Shown, FilterOptions>>,
    { actions, getDefaultFilterData }: ExportUnit<Shown, Request, FilterOptions>,
  ) =>
  (props: StoreBoundModalProps & ExportState<Shown, FilterOptions>) => {
    const { state$, dispatch } = useStoreContext()
    return (
      <Body
        {...props}
        onApply={(settings) => dispatch(actions.applyFilter(settings))}
        onReset={(event) => {
          event.preventDefault()
          event.stopPropagation()
          // Read at the click, not at the rendering, so the defaults fit the state of that moment.
          // `applyFilter` merges into the slice: a default of `{}` resets the format alone and
          // keeps the filter.
          const filterData = getDefaultFilterData(currentOf(state$))
          dispatch(actions.applyFilter({ format: ReportFormat.XLSX, ...filterData }))
        }}
        onDownload={() => dispatch(actions.sendRequest())}
      />
    )
  }
