/*
 * Shows the three dropdown components in their various states: the form field with filter and null
 * choice, the bare list by the status of its options, and the simple dropdown with and without
 * groups. MilestoneField owns its value and filter text and does the filtering itself, handing the
 * component only the options that match. Its four instances share the milestones but not their
 * state.
 */
import { useState } from 'react'
import { Dropdown, DropdownList, DropdownListField } from '~/core-components/choosing/dropdowns'
import { ViewMode } from '~/core-components/enums'
import type { Section } from '../section'

const NAMES = [
  'Foundations',
  'Steel work, with the long name that a user gave to it on a phone in the rain',
  '{{7*7}} <b>Inspection</b>',
  'Handover',
]

/**
 * The first names come from NAMES and the rest are numbered from the index: index 3 gives
 * "Handover" with id m3, index 4 gives "Phase 5" with id m4.
 */
const buildMilestones = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `m${index}`,
    name: NAMES[index] ?? `Phase ${index + 1}`,
  }))

type Milestone = ReturnType<typeof buildMilestones>[number]

const getName = ({ name }: Milestone) => name
const toOption = (value: Milestone) => ({ value, label: value.name })

/**
 * Built once when the module loads, so the chosen value and the options stay the same objects from
 * one render to the next.
 */
const MILESTONES = buildMilestones(60)

const MilestoneField = ({ isEditing = true, isSaving = false, error = '' }) => {
  // Starts at the second milestone, the one with the long name. Null stands for the "Misc" choice,
  // and an option without a value is turned into null as well.
  const [value, setValue] = useState<Milestone | null>(MILESTONES[1] ?? null)
  // Matching is by substring and heeds case: "Phase 1" leaves Phase 10 to Phase 19, while "phase"
  // leaves nothing. Focusing the field empties the filter, so the full list is offered again.
  const [filter, setFilter] = useState('')
  return (
    <DropdownListField
      label="Milestone"
      nullLabel="Misc"
      isRequired
      isEditing={isEditing}
      isSaving={isSaving}
      error={error}
      value={value}
      getLabel={getName}
      selectNull
      mode={ViewMode.SUCCESS}
      options={MILESTONES.filter(({ name }) => name.includes(filter)).map(toOption)}
      onFocus={() => setFilter('')}
      onFilterChange={setFilter}
      onChange={({ target }) => setValue(target.value ?? null)}
    />
  )
}

/**
 * Common props for the empty lists. It is spread first, so a mode written after it, such as
 * LOADING, wins over SUCCESS.
 */
const menu = { options: [], mode: ViewMode.SUCCESS }

export const section: Section = {
  name: 'Dropdowns',
  group: 'Components',
  // The grouped Dropdown repeats its rooms under each group, and the label carries the group's
  // name to keep them apart, as in "Roof, North" and "Roof, South".
  render: () => (
    <>
      <h3 className="Showcase__caption">DropdownListField</h3>
      <div className="FormSpecimen">
        <MilestoneField />
        <MilestoneField error="This milestone is closed" />
        <MilestoneField isSaving />
        <MilestoneField isEditing={false} />
      </div>
      <h3 className="Showcase__caption">DropdownList, by the status of its list</h3>
      <div className="FormSpecimen">
        <DropdownList {...menu} placeholder="Nothing to choose" />
        <DropdownList {...menu} mode={ViewMode.LOADING} selectNull placeholder="Still loading" />
        <DropdownList {...menu} mode={ViewMode.ENONET} placeholder="Offline" />
        <DropdownList {...menu} placeholder="Switched off" disabled />
      </div>
      <h3 className="Showcase__caption">Dropdown, with and without groups</h3>
      <div className="FormSpecimen">
        <Dropdown options={NAMES.map((label) => ({ label, value: label }))} />
        <Dropdown
          options={['North', 'South'].map((name) => ({
            type: 'group',
            name,
            items: ['Roof', 'Cellar'].map((room) => ({ label: `${room}, ${name}` })),
          }))}
        />
      </div>
    </>
  ),
}
