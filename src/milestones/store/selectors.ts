import type { MilestoneRecord } from '~/milestones/milestone-record'
import type { PROJECT_MILESTONE_LIST_NAME, TEMPLATE_MILESTONE_LIST_NAME } from '~/milestones/names'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'

export type MilestoneListState = ReduxObservableListState<MilestoneRecord>

export interface MilestonesState {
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
