import { logger } from '~/milestones/logger'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import {
  CREATE_MILESTONE_PREFIX,
  MILESTONE_COLLECTION,
  UPDATE_MILESTONE_PREFIX,
} from '~/milestones/names'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { TaskType } from '~/tasks/task-type'
import { getCreateMilestone, getUpdateMilestone, type NewMilestonePlace } from './selectors'

/** What the form hands over: changed fields only. */
type MilestoneChanges = Partial<Pick<MilestoneRecord, 'name' | 'description'>>

// `components/milestone-dialogs` gives both their forms.

export const { requestModal: createMilestoneRequestModal, setForm: setCreateForm } =
  buildCreateRequestModal<NewMilestonePlace, MilestoneChanges>({
    prefix: CREATE_MILESTONE_PREFIX,
    getState: getCreateMilestone,
    path: MILESTONE_COLLECTION,
    // The tasks of assets stand under the milestones of the template.
    buildBody: (milestone, { taskType, ...place }) => ({
      ...milestone,
      ...place,
      assetSpecific: taskType !== TaskType.PROJECT,
    }),
    logger,
  })

export const { requestModal: updateMilestoneRequestModal, setForm: setUpdateForm } =
  buildUpdateRequestModal<{ model: MilestoneRecord }, MilestoneChanges>({
    prefix: UPDATE_MILESTONE_PREFIX,
    getState: getUpdateMilestone,
    path: MILESTONE_COLLECTION,
    logger,
  })
