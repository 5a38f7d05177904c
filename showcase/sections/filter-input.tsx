/*
 * Shows the search field in three forms: with its filter dialog, with a preset text and changed
 * filters, and for searching only.
 */
import { FilterInput } from '~/core-components/searching/search-box'
import type { Section } from '../section'

/**
 * The options in locals are empty; it is isDefaultFilterOptions, with its constant false, that
 * reports the filter as changed.
 */
const changedOptions = {
  isDefaultFilterOptions: () => false,
  locals: {
    defaultFilterOptions: {},
    defaultSortOptions: undefined,
    filterOptions: {},
    sortOptions: undefined,
  },
}

export const section: Section = {
  name: 'Filter input',
  group: 'Components',
  render: () => (
    <>
      <h3 className="Showcase__caption">With a filter dialog</h3>
      <FilterInput />
      <h3 className="Showcase__caption">Filtered otherwise than by default</h3>
      <FilterInput
        initialFilter="Mast north of the old quarry road"
        filterModalOptions={changedOptions}
      />
      <h3 className="Showcase__caption">Search only</h3>
      <FilterInput searchOnly />
    </>
  ),
}
