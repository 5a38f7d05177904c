/*
 * Builds a dialog from the project form's fields, with isPrivate marked as not editable.
 */
import { buildFormModal } from '~/core-components/entry/form/form-dialogs'
import { PROJECT_FIELDS } from './project-form'

export const EditedProject = buildFormModal({
  title: 'projects.edit.header.label',
  fields: { ...PROJECT_FIELDS, isPrivate: { ...PROJECT_FIELDS.isPrivate, canEdit: false } },
})
