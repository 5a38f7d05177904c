/*
 * Applies the shared form filter to whole forms, with a logger of its own. AngularJS supplies
 * BaseFilterMixin once; the function that results is then called by each page with its view model
 * and scope.
 */
import type angular from 'angular'
import type { InstanceNamed } from '~/domain/entities'
import { buildLogger } from '~/forms/logger'
import { buildFormFilter, type FormFilterViewModel } from '~/forms/selector/form-filter'
import { injectable } from '~/platform/services'

export type Form = InstanceNamed<'FormDomain'>

const logger = buildLogger('filters')

/**
 * Takes no initial text, unlike the selector's filter, so the page's list starts unfiltered.
 */
type BuildFormListFilter = (
  vm: FormFilterViewModel<Form>,
  scope: angular.IScope,
) => ReturnType<typeof buildFormFilter<Form>>

/** Filters the forms on the page that lists them. */
export const buildFormListFilter = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildFormListFilter =>
    (vm, scope) =>
      buildFormFilter(BaseFilterMixin, { vm, scope, logger }),
)

declare module '~/platform/services' {
  interface Services {
    FormListFilter: BuildFormListFilter
  }
}
