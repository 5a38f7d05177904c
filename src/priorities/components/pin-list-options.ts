/*
 * Builds the options with which the two lists of the home are shown. Both get the same month
 * grouping and the same filter dialog, laid over the options each list brings from the store. The
 * dialog starts from the store's default filter and sort options, so what it offers and what the
 * list applies have to agree on their keys.
 */
import { groupByMonth } from '~/core-components/lists/month-list'
import {
  buildFilterTemplate,
  checkboxGroup,
  DateFilterDialogController,
  dateRangeSection,
} from '~/core-components/searching/filter-dialogs'
import type { PinRecord } from '~/priorities/pin-record'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { getShownPinDate } from '~/priorities/store/pin-dates'
import { defaultFilterOptions } from '~/priorities/store/pin-filter'
import { defaultSortOptions } from '~/priorities/store/pin-list'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'
import { buildScheduleSection, statusSection } from '~/tasks/components/task-filter-template'

/** The filter dialog of the member's home. */
const filterModalOptions = new FilterModalOptions({
  filterTemplate: buildFilterTemplate(
    checkboxGroup({
      group: 'user',
      title: 'tasks.filters.user.header.label',
      options: [
        { key: 'assignedToNone', label: 'tasks.filters.user.unassigned.label' },
        { key: 'assignedToAny', label: 'tasks.filters.user.other.label' },
      ],
    }),
    statusSection,
    buildScheduleSection('scheduleStatus'),
    dateRangeSection,
  ),
  controller: DateFilterDialogController,
  filterOptions: defaultFilterOptions,
  sortOptions: defaultSortOptions,
})

/**
 * Groups by the date that the row prints too. With another date here, a pin could stand under one
 * month and show a day of another.
 */
const listTransform = groupByMonth<PinRecord>(getShownPinDate)

/**
 * The list's own options come first and these two are handed in beside them. Both lists share one
 * filterModalOptions object, so a change to the dialog reaches both.
 */
export const autoListOptions = applyDefaultReduxListComponentOptions(autoList.options, {
  listTransform,
  filterModalOptions,
})
export const pinnedListOptions = applyDefaultReduxListComponentOptions(pinnedList.options, {
  listTransform,
  filterModalOptions,
})
