import {
  CREATE_MILESTONE_NAME,
  PROJECT_MILESTONE_LIST_NAME,
  TEMPLATE_MILESTONE_LIST_NAME,
  UPDATE_MILESTONE_NAME,
} from '~/milestones/names'
import { combineSlices } from '~/state/slices'
import { createMilestoneRequestModal, updateMilestoneRequestModal } from './milestone-dialogs'
import { projectMilestoneList, templateMilestoneList } from './milestone-lists'
import type { MilestonesState } from './selectors'

export const milestones = combineSlices<MilestonesState>({
  [CREATE_MILESTONE_NAME]: createMilestoneRequestModal.reducers.reducer,
  [UPDATE_MILESTONE_NAME]: updateMilestoneRequestModal.reducers.reducer,
  [PROJECT_MILESTONE_LIST_NAME]: projectMilestoneList.reducers.reducer,
  [TEMPLATE_MILESTONE_LIST_NAME]: templateMilestoneList.reducers.reducer,
})

export const epics = [
  ...createMilestoneRequestModal.epics.epics,
  ...updateMilestoneRequestModal.epics.epics,
  ...projectMilestoneList.epics.epics,
  ...templateMilestoneList.epics.epics,
]
