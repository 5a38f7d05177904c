import { selectedAsset } from '~/app/model/actions'
import { hasPage } from '~/app/navigation/has-page'
import { stateGoEnter } from '~/app/navigation/router-actions'
import type { ReduxAction } from '~/state/action'

/** Makes a row's asset the current one, and opens a page of it; nothing while there is no such page. */
export const buildOpenAsset = <Row>(
  dispatch: (action: ReduxAction) => unknown,
  state: string,
  getAssetId: (row: Row) => string | undefined,
) =>
  hasPage(state)
    ? (_event: unknown, row?: Row) => {
        const id = row && getAssetId(row)
        if (!id) return
        dispatch(selectedAsset(id))
        dispatch(stateGoEnter({ state }))
      }
    : undefined
