import { FormModalHOC } from '~/core-components/entry/form/form-modal'
import { FileRequirementForm, FormRequirementForm } from './requirement-forms'

export const NewFileRequirement = FormModalHOC(FileRequirementForm, {
  modalHeaderLabel: 'requirements.files.create.header.label',
})
export const EditedFileRequirement = FormModalHOC(FileRequirementForm, {
  modalHeaderLabel: 'requirements.files.edit.header.label',
})
export const NewFormRequirement = FormModalHOC(FormRequirementForm, {
  modalHeaderLabel: 'requirements.forms.create.header.label',
})
export const EditedFormRequirement = FormModalHOC(FormRequirementForm, {
  modalHeaderLabel: 'requirements.forms.edit.header.label',
})
