/*
 * Makes two dropdown fields for a task's milestone, which differ only in the list they draw from.
 * The form's place comes from a React context and tells which project's milestones to load;
 * supplyDropdown turns that and the store into milestoneProps for the view. The view reports a
 * choice through onChange.
 */
import { useContext, useState } from 'react'
import { getProjectReduxItem } from '~/app/model/selectors'
import {
  DropdownListField,
  type ReduxDropdownListProps,
  supplyDropdown,
} from '~/core-components/choosing/dropdowns'
import type { ChangeEvent } from '~/core-components/entry/fields'
import type { FormInputProps } from '~/core-components/entry/form/fields-form'
import { getAsString, getId } from '~/core-utilities/links'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import {
  componentOptions,
  projectMilestoneList,
  templateMilestoneList,
} from '~/milestones/store/milestone-lists'
import { fuse, type PropStream } from '~/state/components/fuse'
import { type FormPlace, FormPlaceContext } from '~/state/modals/form-place'

/** A list with as many milestones or more can be searched. */
const MANY = 20

type Input = FormInputProps<MilestoneRecord>

/**
 * The name must stay the same as listProp in buildMilestoneField, which decides the prop that the
 * list arrives in.
 */
interface WithMilestones {
  milestoneProps: ReduxDropdownListProps<MilestoneRecord>
}

function MilestoneFieldView({ milestoneProps, value, onChange, ...field }: Input & WithMilestones) {
  // State without a setter keeps the value of the first render for as long as the field is
  // mounted; later values do not replace it.
  const [former] = useState(value)
  // The task's milestone is another object in the list: choosing it again changes nothing.
  const change = ({ target }: ChangeEvent<MilestoneRecord | null>) => {
    // If the task starts with m1 and its member picks m2 and then m1 again, the original m1 object
    // goes out, not the list's copy, so a comparison by identity finds no change.
    const isFormer = getId(target.value) === getId(former)
    onChange({ target: { ...target, value: isFormer ? former : target.value } })
  }
  // Value and onChange follow the spreads, so neither spread can replace them. With a total of 20,
  // minToFilter is 0; with 19 it is 20, which the list does not reach.
  return (
    <DropdownListField<MilestoneRecord>
      {...field}
      {...milestoneProps}
      value={value}
      onChange={change}
      selectNull
      nullLabel={{ code: 'tasks.misc.label' }}
      minToFilter={milestoneProps.total >= MANY ? 0 : MANY}
    />
  )
}

/**
 * Call this once per list, outside rendering: each call creates new component types, and React
 * would remount the field and lose its former value.
 */
const buildMilestoneField = (reduxList: typeof projectMilestoneList) => {
  const supply: PropStream<Input & FormPlace, Input & WithMilestones> = supplyDropdown({
    listProp: 'milestoneProps',
    // Only a null or undefined projectId falls back to the project in the store.
    getParentId: (state, { projectId }) => projectId ?? getProjectReduxItem(state).id,
    getLabel: (milestone: MilestoneRecord) => getAsString(milestone) ?? '',
    reduxList,
    options: componentOptions,
  })
  const SuppliedMilestoneField = fuse(supply)(MilestoneFieldView)
  // The supply reads the form's place from props, so the context is spread into them here, and it
  // wins over a prop of the same name.
  return (props: Input) => <SuppliedMilestoneField {...props} {...useContext(FormPlaceContext)} />
}

/** Chooses the milestone of a project's own task. */
export const ProjectMilestoneField = buildMilestoneField(projectMilestoneList)

/** The same for tasks of the template and of assets. */
export const TemplateMilestoneField = buildMilestoneField(templateMilestoneList)
