import { combineLatest, distinctUntilChanged, filter, map } from 'rxjs'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import {
  createReduxDropdownList,
  DropdownListField,
  type ReduxDropdownListProps,
} from '~/core-components/choosing/dropdowns'
import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import type { FormRecord } from '~/forms/form-record'
import { componentOptions, reduxList } from '~/forms/store/forms-list'
import { fuse, type PropStream } from '~/state/components/fuse'

/** A list with as many forms or more can be searched. */
const MANY = 20

type Input = FormInputProps<FormRecord>

interface WithForms {
  formProps: ReduxDropdownListProps<FormRecord>
}

const FormChoiceView = ({ formProps, ...field }: Input & WithForms) => (
  <DropdownListField<FormRecord>
    {...field}
    {...formProps}
    nullLabel={{ code: 'requirements.forms.form.placeholder' }}
    minToFilter={formProps.total >= MANY ? 0 : MANY}
  />
)

const feed: PropStream<Input, Input & WithForms> = (state$, dispatch) => (props$) => {
  const organization$ = state$.pipe(
    map((state) => getOrganizationReduxItem(state).id),
    filter((id) => Boolean(id)),
    distinctUntilChanged(),
    map((parentId) => ({ parentId })),
  )
  const { dropdownProps$ } = createReduxDropdownList({
    listProp: 'formProps',
    getParentId: ({ parentId }) => parentId,
    getLabel: ({ title }: FormRecord) => title,
    reduxList,
    options: componentOptions,
    state$,
    dispatch,
    props$: organization$,
  })
  return combineLatest([props$, dropdownProps$]).pipe(
    map(([props, forms]) => ({ ...props, ...forms })),
  )
}

/** One of the organization's forms. */
export const FormChoice = fuse(feed)(FormChoiceView)
