/*
 * Turns what the requirement forms hand over into the body of a create request. The changed fields
 * are joined with the ids of the place, with defaults from its model and with what the kind of
 * task adds. Each builder takes the task type first, so the dialogs can fix it once and call the
 * result per submit.
 */
import { getId, type RecordLink } from '~/core-utilities/links'
import type { FileRequirement, FormRequirement } from '~/requirements/requirement-record'
import { TaskType } from '~/tasks/task-type'
import type { NewRequirementPlace } from './selectors'

/** What the forms hand over: changed fields only. */
export interface FileRequirementChanges {
  name?: string
  description?: string
  minimumFileCount?: number | null
  maximumFileCount?: number | null
  countIsEnforced?: boolean
}

export interface FormRequirementChanges {
  name?: string
  description?: string
  form?: (RecordLink & { title?: string }) | null
}

type Place = NewRequirementPlace<Partial<FileRequirement & FormRequirement>>

/** The template's assets get the requirement too; an asset's own belongs to its task. */
const placeBy: Record<TaskType, (place: Place) => object> = {
  [TaskType.PROJECT]: () => ({}),
  [TaskType.TEMPLATE]: () => ({ templateOptions: { addToExisting: true } }),
  [TaskType.ASSET]: ({ assetTaskId }) => ({ assetTaskId }),
}

/**
 * Takes the given value only if it has the wanted type. Both undefined and null fall back to the
 * other value, while 0 and false are kept.
 */
const pick = <Value>(given: unknown, type: 'number' | 'boolean', other: Value) =>
  typeof given === type ? given : other

export const buildFileRequirement =
  (taskType: TaskType) =>
  (changes: FileRequirementChanges, place: NewRequirementPlace<Partial<FileRequirement>>) => {
    const { taskId, projectId, model } = place
    const { minimumFileCount, maximumFileCount, countIsEnforced } = changes
    // The counts come after the spread changes on purpose: a maximum of null with a model that
    // says 1 is sent as 1.
    return {
      ...changes,
      taskId,
      projectId,
      minimumFileCount: pick(minimumFileCount, 'number', model?.minimumFileCount),
      maximumFileCount: pick(maximumFileCount, 'number', model?.maximumFileCount),
      countIsEnforced: pick(countIsEnforced, 'boolean', model?.countIsEnforced),
      ...placeBy[taskType](place),
    }
  }

export const buildFormRequirement =
  (taskType: TaskType) =>
  (
    { form, ...changes }: FormRequirementChanges,
    place: NewRequirementPlace<Partial<FormRequirement>>,
  ) => {
    const { taskId, projectId, model } = place
    // Undefined means that nobody touched the form, so the model's stays. Null means it was taken
    // away, and must not bring the model's back; it ends up as a formId of null.
    const chosen = form === undefined ? model?.form : form
    return {
      ...changes,
      taskId,
      projectId,
      formId: getId(chosen) ?? null,
      ...placeBy[taskType](place),
    }
  }
