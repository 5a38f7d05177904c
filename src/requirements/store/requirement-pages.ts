import {
  assetFileRequirementStates,
  assetFormRequirementStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
} from '~/app/navigation/state-names'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import { TaskType } from '~/tasks/task-type'
import {
  getAssetFileRequirement,
  getAssetFormRequirement,
  getProjectFileRequirement,
  getProjectFormRequirement,
} from './selectors'

/** By collection: whose tasks ask for it, the pages of one requirement, and where the store has that. */
export const REQUIREMENT_PAGES = {
  [FILE_REQUIREMENT_COLLECTION]: {
    taskType: TaskType.PROJECT,
    states: projectFileRequirementStates,
    place: getProjectFileRequirement,
  },
  [ASSET_FILE_REQUIREMENT_COLLECTION]: {
    taskType: TaskType.ASSET,
    states: assetFileRequirementStates,
    place: getAssetFileRequirement,
  },
  [FORM_REQUIREMENT_COLLECTION]: {
    taskType: TaskType.PROJECT,
    states: projectFormRequirementStates,
    place: getProjectFormRequirement,
  },
  [ASSET_FORM_REQUIREMENT_COLLECTION]: {
    taskType: TaskType.ASSET,
    states: assetFormRequirementStates,
    place: getAssetFormRequirement,
  },
}
