/*
 * Lets the user choose one of an organization's forms in a dropdown. `supply` provides the list as
 * `formProps`, and the view spreads it over the field's own props, so the list's value wins where
 * both have the same name.
 */
import { useContext } from 'react'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import {
  DropdownListField,
  type ReduxDropdownListProps,
  supplyDropdown,
} from '~/core-components/choosing/dropdowns'
import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import { ViewMode } from '~/core-components/enums'
import { I18nMessage } from '~/core-utilities/i18n'
import type { FormRecord } from '~/forms/form-record'
import { componentOptions, reduxList } from '~/forms/store/forms-list'
import { fuse, type PropStream } from '~/state/components/fuse'
import { type FormPlace, FormPlaceContext } from '~/state/modals/form-place'

/** A list with as many forms or more can be searched. */
const MANY = 20

type Input = FormInputProps<FormRecord>

interface WithForms {
  formProps: ReduxDropdownListProps<FormRecord>
}

/**
 * A total of 25 sets `minToFilter` to 0, one of 5 sets it to 20. The message below needs both the
 * no-data mode and a total of 0.
 */
const FormChoiceView = ({ formProps, ...field }: Input & WithForms) => (
  <>
    <DropdownListField<FormRecord>
      {...field}
      {...formProps}
      nullLabel={{ code: 'requirements.forms.form.placeholder' }}
      minToFilter={formProps.total >= MANY ? 0 : MANY}
    />
    {formProps.mode === ViewMode.NO_DATA && formProps.total === 0 && (
      <p className="text-quiet">
        <I18nMessage message="requirements.forms.none.message" />
      </p>
    )}
  </>
)

const supply: PropStream<Input & FormPlace, Input & WithForms> = supplyDropdown({
  listProp: 'formProps',
  // The organization of the surrounding place comes first; the one in the store is read only if
  // that is null or undefined.
  getParentId: (state, { organizationId }) => organizationId ?? getOrganizationReduxItem(state).id,
  getLabel: ({ title }: FormRecord) => title,
  reduxList,
  options: componentOptions,
})

const SuppliedFormChoice = fuse(supply)(FormChoiceView)

/** One of the organization's forms. */
export const FormChoice = (props: Input) => (
  <SuppliedFormChoice {...props} {...useContext(FormPlaceContext)} />
)
