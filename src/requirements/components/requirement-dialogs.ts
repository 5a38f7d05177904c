import { FormModalHOC } from '~/core-components/entry/form/form-modal'
import {
  createFileDialogs,
  createFormDialogs,
  updateFileDialogs,
  updateFormDialogs,
} from '~/requirements/store/requirement-dialogs'
import { FileRequirementForm, FormRequirementForm } from './requirement-forms'

// Screens that create or edit requirements import this module for what it does.

for (const dialog of Object.values(createFileDialogs))
  dialog.setForm(
    FormModalHOC(FileRequirementForm, {
      modalHeaderLabel: 'requirements.files.create.header.label',
    }),
  )
for (const dialog of Object.values(updateFileDialogs))
  dialog.setForm(
    FormModalHOC(FileRequirementForm, { modalHeaderLabel: 'requirements.files.edit.header.label' }),
  )
for (const dialog of Object.values(createFormDialogs))
  dialog.setForm(
    FormModalHOC(FormRequirementForm, {
      modalHeaderLabel: 'requirements.forms.create.header.label',
    }),
  )
for (const dialog of Object.values(updateFormDialogs))
  dialog.setForm(
    FormModalHOC(FormRequirementForm, { modalHeaderLabel: 'requirements.forms.edit.header.label' }),
  )
