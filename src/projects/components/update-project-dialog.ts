import { buildFormModal } from '~/core-components/entry/form/form-dialogs'
import { setForm } from '~/projects/store/update-project'
import { PROJECT_FIELDS } from './project-form'

setForm(
  buildFormModal({
    title: 'projects.edit.header.label',
    fields: { ...PROJECT_FIELDS, isPrivate: { ...PROJECT_FIELDS.isPrivate, canEdit: false } },
  }),
)
