/*
 * Builds the dialogs for making and editing tasks, one pair for each kind of task. A field
 * description is completed with a milestone input, turned into a form, put under a warning where
 * the task's inherited fields are locked, and wrapped in a modal with its header. All of this runs
 * once at load, so the component types stay the same between renders and an open form keeps what
 * was typed.
 */
import type { ComponentProps } from 'react'
import { buildFieldsForm } from '~/core-components/entry/form/fields-form'
import { FormModalHOC } from '~/core-components/entry/form/form-modal'
import { FormWarning } from '~/core-components/entry/form/form-warning'
import { getId } from '~/core-utilities/links'
import { canEditChildProp } from '~/tasks/task-dates'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { ProjectMilestoneField, TemplateMilestoneField } from './milestone-field'
import { PrivateField } from './private-field'

type Model = Partial<TaskRecord> | null | undefined

/** Who may see a task is settled when it is made. */
const canEditPrivacy = (task: Model) => !getId(task) && canEditChildProp(task)

/**
 * Only the milestone input differs between the kinds of tasks. The description has no canEdit rule
 * of its own, unlike the name, the milestone and the privacy.
 */
const buildFields = (input: typeof ProjectMilestoneField) =>
  ({
    name: {
      label: 'tasks.info.name',
      constraints: { nullable: false },
      canEdit: canEditChildProp,
    },
    description: { label: 'tasks.info.description', type: 'text_long' },
    milestone: { label: 'tasks.info.milestone', input, canEdit: canEditChildProp },
    isPrivate: {
      label: 'projects.create.private.label',
      input: PrivateField,
      canEdit: canEditPrivacy,
    },
  }) as const

/** An asset's task that comes from the template keeps what the template says of it. */
const buildTaskForm = (MilestoneField: typeof ProjectMilestoneField) => {
  const Fields = buildFieldsForm<Partial<TaskRecord>, ReturnType<typeof buildFields>>(
    buildFields(MilestoneField),
  )
  // The warning hangs on the same check as the name and milestone fields, so it appears just when
  // these are locked.
  const TaskForm = (props: ComponentProps<typeof Fields>) => (
    <>
      {!canEditChildProp(props.model) && (
        <FormWarning message="tasks.details.configuredbytemplate.warning.label" />
      )}
      <Fields {...props} />
    </>
  )
  return TaskForm
}

const ProjectTaskForm = buildTaskForm(ProjectMilestoneField)
const TemplateTaskForm = buildTaskForm(TemplateMilestoneField)

const NEW = { modalHeaderLabel: 'tasks.create.header.label' } as const
const EDIT = { modalHeaderLabel: 'tasks.edit.header.label' } as const

/** The tasks of assets stand under the milestones of the template. */
const ofTemplate = {
  New: FormModalHOC(TemplateTaskForm, NEW),
  Edited: FormModalHOC(TemplateTaskForm, EDIT),
}

/**
 * Template and asset tasks share the same two components, so a change to one of their dialogs
 * changes both.
 */
export const TASK_FORMS = {
  [TaskType.PROJECT]: {
    New: FormModalHOC(ProjectTaskForm, NEW),
    Edited: FormModalHOC(ProjectTaskForm, EDIT),
  },
  [TaskType.TEMPLATE]: ofTemplate,
  [TaskType.ASSET]: ofTemplate,
}
