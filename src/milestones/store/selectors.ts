/*
 * Types the milestone part of the root state and derives from `getState` one selector bundle for
 * each dialog and list, which the store code spreads into their options.
 */
import type { MilestoneRecord } from '~/milestones/milestone-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { TaskType } from '~/tasks/task-type'

export type MilestoneListState = ReduxObservableListState<MilestoneRecord>

/** Where a new milestone belongs, by the list that it is created from. */
export interface NewMilestonePlace {
  /**
   * Decides `assetSpecific` in the create request and is not sent itself.
   */
  taskType: TaskType
  projectId: string
  orgId?: string | null
}

/**
 * Merges the key into the shared root type; `object` leaves the inner shape to the typed parts
 * below.
 */
declare module '~/state/root-state' {
  interface RootState {
    milestones: object
  }
}

export const getState = ({ milestones }: RootState) => milestones

const part = partsOf(getState)

export const getProjectMilestoneList = part<MilestoneListState>('projectMilestoneList')
export const getTemplateMilestoneList = part<MilestoneListState>('templateMilestoneList')
export const getCreateMilestone = part<RequestModalState<NewMilestonePlace>>('createMilestone')
export const getUpdateMilestone =
  part<RequestModalState<{ model: MilestoneRecord }>>('updateMilestone')
