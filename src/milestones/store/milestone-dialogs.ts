/*
 * Builds the dialogs that create and edit a milestone, each tied to its part of the state by
 * spreading a selector bundle into its options.
 */
import { logger } from '~/milestones/logger'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { MILESTONE_COLLECTION } from '~/milestones/names'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { TaskType } from '~/tasks/task-type'
import { getCreateMilestone, getUpdateMilestone, type NewMilestonePlace } from './selectors'

/** What the form hands over: changed fields only. */
type MilestoneChanges = Partial<Pick<MilestoneRecord, 'name' | 'description'>>

/**
 * The place is spread after the form's changes, so it wins on equal names, while `taskType` is
 * taken out and becomes the flag. `{ name: 'Roof' }` for PROJECT in `p1` gives `{ name: 'Roof',
 * projectId: 'p1', assetSpecific: false }`.
 */
export const { requestModal: createMilestoneRequestModal } = buildCreateRequestModal<
  NewMilestonePlace,
  MilestoneChanges
>({
  ...getCreateMilestone,
  path: MILESTONE_COLLECTION,
  // The tasks of assets stand under the milestones of the template.
  buildBody: (milestone, { taskType, ...place }) => ({
    ...milestone,
    ...place,
    assetSpecific: taskType !== TaskType.PROJECT,
  }),
  // Imported on demand, which keeps the form's code out of the bundle that holds the store.
  loadComponent: async () =>
    (await import('~/milestones/components/milestone-dialogs')).NewMilestone,
  logger,
})

export const { requestModal: updateMilestoneRequestModal } = buildUpdateRequestModal<
  { model: MilestoneRecord },
  MilestoneChanges
>({
  ...getUpdateMilestone,
  path: MILESTONE_COLLECTION,
  loadComponent: async () =>
    (await import('~/milestones/components/milestone-dialogs')).EditedMilestone,
  logger,
})
