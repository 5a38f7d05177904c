/*
 * Applies the shared form filter to the entries of a picker. Unlike the filter of the list page it
 * works on entries with an id and a title, not on whole forms, and can start with a search text.
 */
import type angular from 'angular'
import { buildLogger } from '~/forms/logger'
import { injectable } from '~/platform/services'
import { buildFormFilter, type FormFilterViewModel } from './form-filter'

/** How an organization's list names a form. */
export interface FormEntry {
  /**
   * Enough to load the whole form once it is chosen.
   */
  $id: string
  title?: string | null
}

type BuildFormSelectorFilter = (
  vm: FormFilterViewModel<FormEntry>,
  scope: angular.IScope,
  currentFilter?: string | null,
) => ReturnType<typeof buildFormFilter<FormEntry>>

const logger = buildLogger('selector')

/** Filters the forms that can be chosen. */
export const buildFormSelectorFilterMixin = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildFormSelectorFilter =>
    (vm, scope, initialFilter) =>
      buildFormFilter(BaseFilterMixin, { vm, scope, initialFilter, logger }),
)

declare module '~/platform/services' {
  interface Services {
    FormSelectorFilterMixin: BuildFormSelectorFilter
  }
}
