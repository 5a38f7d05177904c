import { onSweepList, onTogglePin } from './epics'
import { autoList, pinnedList } from './lists'
import { reduxListExports } from './pin-export'

export { prioritiesListReducers as priorities } from './reducer'

export const epics = [
  ...autoList.epics.epics,
  ...pinnedList.epics.epics,
  ...reduxListExports.epics.epics,
  onSweepList,
  onTogglePin,
]

export const deleteErrors = [autoList, pinnedList].map(({ actions }) => actions.deleteItemError)
