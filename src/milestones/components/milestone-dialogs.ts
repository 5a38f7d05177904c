import { buildFormModal } from '~/core-components/entry/form/form-dialogs'
import { setCreateForm, setUpdateForm } from '~/milestones/store/milestone-dialogs'

const fields = {
  name: { label: 'milestones.create.name.label', constraints: { nullable: false } },
  description: { label: 'milestones.create.description.label', type: 'text_long' },
} as const

setCreateForm(buildFormModal({ title: 'milestones.create.header.label', fields }))
setUpdateForm(buildFormModal({ title: 'milestones.edit.header.label', fields }))
