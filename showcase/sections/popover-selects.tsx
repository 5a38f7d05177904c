/*
 * Shows the popover select with different choices and in its disabled, saving, read-only and
 * textless forms. The samples share one set of options, while each Status keeps its own choice, so
 * picking in one leaves the others alone.
 */
import { useState } from 'react'
import {
  buildDefaultOptions,
  PopoverSelectComponent,
  type PopoverSelectProps,
  SelectOption,
} from '~/core-components/choosing/popover-select'
import type { Section } from '../section'

const items = [
  new SelectOption(
    'pending',
    'pending',
    'Pending',
    null,
    false,
    null,
    'orlin-pending status-pending-active',
  ),
  new SelectOption(
    'approved',
    'approved',
    'Approved',
    null,
    false,
    null,
    'orlin-complete status-approved-active',
  ),
  new SelectOption('long', 'long', 'Waiting for <b>somebody</b> with a {{7*7}} very long name'),
  new SelectOption('cancelled', 'cancelled', 'Cancelled', null, true),
]
/**
 * The second argument looks items up by selectValue, as in pending to its item. Two items with the
 * same value would leave only the later one in it.
 */
const options = buildDefaultOptions(
  items,
  Object.fromEntries(items.map((item) => [item.selectValue, item])),
)

/**
 * The order of the props matters. isSaving, options and onSelect come before the spread, so a
 * sample can replace them; model comes after it, so the state wins over the starting value.
 * props.model is read on the first render only.
 */
const Status = (props: Partial<PopoverSelectProps<string>>) => {
  const [model, setModel] = useState(props.model)
  return (
    <PopoverSelectComponent
      isSaving={false}
      options={options}
      onSelect={setModel}
      {...props}
      model={model}
    />
  )
}

export const section: Section = {
  name: 'Popover select',
  group: 'Components',
  render: () => (
    <>
      <h3 className="Showcase__caption">Chosen, with nothing chosen, with a long name</h3>
      <div className="Showcase__row">
        <Status model="pending" />
        <Status />
        <Status model="long" />
      </div>
      <h3 className="Showcase__caption">Switched off, saving, to be read only, without its text</h3>
      <div className="Showcase__row">
        <Status model="approved" disabled />
        <Status model="approved" isSaving />
        <Status model="approved" readOnly />
        <Status model="approved" showText={false} />
      </div>
    </>
  ),
}
