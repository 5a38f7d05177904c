/*
 * Gathers the two milestone dialogs and the two lists in a slice named `milestones`, the key that
 * the selectors read.
 */
import { defineSlice } from '~/state/define-slice'
import { createMilestoneRequestModal, updateMilestoneRequestModal } from './milestone-dialogs'
import { projectMilestoneList, templateMilestoneList } from './milestone-lists'

export const milestonesSlice = defineSlice('milestones', [
  createMilestoneRequestModal,
  updateMilestoneRequestModal,
  projectMilestoneList,
  templateMilestoneList,
])
