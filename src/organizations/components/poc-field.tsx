/*
 * Offers a dropdown of an organization's users within the form that edits it. `supplyDropdown`
 * turns the shared people list into the `people` prop and `fuse` hands it to the view. The
 * organization's id comes from the state of the update dialog, not from a prop, so without a model
 * there the parent id is undefined.
 */
import {
  DropdownListField,
  type ReduxDropdownListProps,
  type RowFaceProps,
  supplyDropdown,
} from '~/core-components/choosing/dropdowns'
import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import { getUpdateOrg } from '~/organizations/store/selectors'
import { PeopleItem } from '~/personnel/components/people-item'
import type { PeopleRecord } from '~/personnel/people-record'
import { defaultFilterOptions } from '~/personnel/store/people-choice'
import { reduxList } from '~/personnel/store/people-selector-list'
import { fuse, type PropStream } from '~/state/components/fuse'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'

const AVATAR_SIZE = 20
/** A list with more people than this can be searched. */
const FEW = 20

/**
 * The two flags follow the spread and so override the defaults, which leaves teams and non-users
 * out of the choice.
 */
const ONLY_USERS = { ...defaultFilterOptions, includeTeams: false, includeNonUsers: false }

const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  excludeFilterModalOptions: true,
  useInitFilter: true,
})

type Input = FormInputProps<PeopleRecord>

interface WithPeople {
  people: ReduxDropdownListProps<PeopleRecord>
}

/**
 * The fixed props follow the spread, so the dropdown can't change them.
 */
const Person = (option: RowFaceProps<PeopleRecord>) => (
  <PeopleItem
    {...option}
    isOption
    isSimple
    avatarImageWidth={AVATAR_SIZE}
    nullLabel="personnel.select.null.label"
  />
)

/**
 * `people` is spread over the field's props and wins on equal names. `minToFilter` depends on the
 * total: 19 people give 20, while 20 people already give 0.
 */
const PocFieldView = ({ people, ...field }: Input & WithPeople) => (
  <DropdownListField<PeopleRecord>
    {...field}
    {...people}
    nullLabel={{ code: 'personnel.select.null.label' }}
    minToFilter={people.total >= FEW ? 0 : FEW}
    optionConfig={{ component: Person }}
  />
)

/** The users of the organization that is being edited. */
const supply: PropStream<Input, Input & WithPeople> = supplyDropdown({
  listProp: 'people',
  getParentId: (state) => getUpdateOrg(state).modal.model?.id,
  getLabel: ({ name }) => name ?? '',
  reduxList,
  options: componentOptions,
  baseFilterData: { filterOptions: ONLY_USERS },
})

/** Chooses whom others turn to first. */
export const PocField = fuse(supply)(PocFieldView)
