import type { MessageKey } from '~/i18n/en'
import type { ModelOf } from '~/state/modals/form-modal-containers'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
  type CreateModalConfig,
  type UpdateModalConfig,
} from '~/state/modals/request-modal-builders'
import { buildFieldsForm, type FormEntries, type ValuesOf } from './fields-form'
import { FormModalHOC } from './form-modal'

interface DialogForm<Entries> {
  title: MessageKey
  fields: Entries
}

/** Makes a dialog of a list of fields, for `setForm` of a command whose form comes with the screens. */
export const buildFormModal = <Model, const Entries extends FormEntries<Model>>({
  title,
  fields,
}: DialogForm<Entries>) =>
  FormModalHOC(buildFieldsForm<Model, Entries>(fields), { modalHeaderLabel: title })

/**
 * The dialog that creates a record, with its command and its slice:
 *
 *   buildCreateDialog({
 *     prefix: '@@createMilestone',
 *     getState: getCreateMilestone,
 *     path: 'milestones',
 *     title: 'milestones.create.header.label',
 *     fields: { name: { label: 'milestones.properties.name.label' } },
 *     buildBody: (changes, { projectId }) => ({ ...changes, projectId }),
 *     logger,
 *   })
 */
export const buildCreateDialog = <
  Shown extends object,
  const Entries extends FormEntries<ModelOf<Shown>>,
>({
  title,
  fields,
  ...config
}: DialogForm<Entries> &
  Omit<CreateModalConfig<Shown, Partial<ValuesOf<Entries>>>, 'modalComponent'>) =>
  buildCreateRequestModal({ ...config, modalComponent: buildFormModal({ title, fields }) })

/** The dialog that edits the record that `showModal({ model })` brings. */
export const buildEditDialog = <
  Shown extends { model: { id: string } },
  const Entries extends FormEntries<Shown['model']>,
>({
  title,
  fields,
  ...config
}: DialogForm<Entries> &
  Omit<UpdateModalConfig<Shown, Partial<ValuesOf<Entries>>>, 'modalComponent'>) =>
  buildUpdateRequestModal({ ...config, modalComponent: buildFormModal({ title, fields }) })
