import { PROJECT_MILESTONE_LIST_NAME, TEMPLATE_MILESTONE_LIST_NAME } from '~/milestones/names'
import { combineSlices } from '~/state/slices'
import { projectMilestoneList, templateMilestoneList } from './milestone-lists'
import type { MilestonesState } from './selectors'

export const milestones = combineSlices<MilestonesState>({
  [PROJECT_MILESTONE_LIST_NAME]: projectMilestoneList.reducers.reducer,
  [TEMPLATE_MILESTONE_LIST_NAME]: templateMilestoneList.reducers.reducer,
})

export const epics = [...projectMilestoneList.epics.epics, ...templateMilestoneList.epics.epics]
