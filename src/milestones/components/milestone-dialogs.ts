/*
 * Builds the dialogs for a new and an edited milestone from one set of fields, so a change to a
 * field shows in both.
 */
import { buildFormModal } from '~/core-components/entry/form/form-dialogs'

/**
 * `nullable: false` makes the name required; the description has no constraint.
 */
const fields = {
  name: { label: 'milestones.create.name.label', constraints: { nullable: false } },
  description: { label: 'milestones.create.description.label', type: 'text_long' },
} as const

export const NewMilestone = buildFormModal({ title: 'milestones.create.header.label', fields })
export const EditedMilestone = buildFormModal({ title: 'milestones.edit.header.label', fields })
