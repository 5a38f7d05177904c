import { type ListedRecords, selectedAsset } from '~/app/model/actions'
import { stateGoEnter } from '~/app/navigation/router-actions'
import type { ReduxAction } from '~/state/action'

/** Makes a row's asset the current one, and opens a page of it. */
export const buildOpenAsset =
  <Row>(
    dispatch: (action: ReduxAction) => unknown,
    state: string,
    /** The asset, and what else the row tells. */
    read: (row: Row) => ListedRecords,
  ) =>
  (_event: unknown, row?: Row) => {
    const listed = row && read(row)
    if (!listed?.asset) return
    dispatch(selectedAsset(listed.asset.id, listed))
    dispatch(stateGoEnter({ state }))
  }
