import type { MilestoneRecord } from '~/milestones/milestone-record'
import type {
  CREATE_MILESTONE_NAME,
  PROJECT_MILESTONE_LIST_NAME,
  TEMPLATE_MILESTONE_LIST_NAME,
  UPDATE_MILESTONE_NAME,
} from '~/milestones/names'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { RootState } from '~/state/root-state'
import type { TaskType } from '~/tasks/task-type'

export type MilestoneListState = ReduxObservableListState<MilestoneRecord>

/** Where a new milestone belongs, by the list that it is created from. */
export interface NewMilestonePlace {
  taskType: TaskType
  projectId: string
  orgId?: string | null
}

export interface MilestonesState {
  [CREATE_MILESTONE_NAME]: RequestModalState<NewMilestonePlace>
  [UPDATE_MILESTONE_NAME]: RequestModalState<{ model: MilestoneRecord }>
  [PROJECT_MILESTONE_LIST_NAME]: MilestoneListState
  [TEMPLATE_MILESTONE_LIST_NAME]: MilestoneListState
}

declare module '~/state/root-state' {
  interface RootState {
    milestones: MilestonesState
  }
}

export const getState = ({ milestones }: RootState) => milestones
export const getProjectMilestoneList = (rootState: RootState) =>
  getState(rootState).projectMilestoneList
export const getTemplateMilestoneList = (rootState: RootState) =>
  getState(rootState).templateMilestoneList
export const getCreateMilestone = (rootState: RootState) => getState(rootState).createMilestone
export const getUpdateMilestone = (rootState: RootState) => getState(rootState).updateMilestone
