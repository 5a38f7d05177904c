import type { MessageKey } from '~/i18n/en'
import { buildFieldsForm, type FormEntries } from './fields-form'
import { FormModalHOC } from './form-modal'

interface DialogForm<Entries> {
  title: MessageKey
  fields: Entries
}

/** Makes the dialog of a command from a list of fields. */
export const buildFormModal = <Model, const Entries extends FormEntries<Model>>({
  title,
  fields,
}: DialogForm<Entries>) =>
  FormModalHOC(buildFieldsForm<Model, Entries>(fields), { modalHeaderLabel: title })
