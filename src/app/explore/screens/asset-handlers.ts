import { selectedAsset } from '~/app/model/actions'
import { stateGoEnter } from '~/app/navigation/router-actions'
import type { ReduxAction } from '~/state/action'

/** Makes a row's asset the current one, and opens a page of it. */
export const buildOpenAsset =
  <Row>(
    dispatch: (action: ReduxAction) => unknown,
    state: string,
    getAssetId: (row: Row) => string | undefined,
  ) =>
  (_event: unknown, row?: Row) => {
    const id = row && getAssetId(row)
    if (!id) return
    dispatch(selectedAsset(id))
    dispatch(stateGoEnter({ state }))
  }
