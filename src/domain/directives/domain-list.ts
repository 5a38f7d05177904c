/*
 * Builds a list of buttons for a set of instances and keeps track of the chosen one. The template
 * is put together from the element's attributes, with an excludeDomain filter for each exclusion
 * query, and link adds the functions that it calls. Entries come from the bound list or from a
 * load action, whose live result is bound to the same scope property.
 */
import type angular from 'angular'
import type { DomainInstance } from '~/domain/entities'
import type { LiveObject } from '~/domain/realtime'

interface ListScope extends angular.IScope {
  list?: object
  selectedEntry?: DomainInstance | null
  toStringMethod?: string
  loadAction?(): unknown
  onSelect?(): unknown
  load(): void
  select(item: DomainInstance): void
  isSelected(item: DomainInstance): boolean
  display(item: DomainInstance): unknown
}

/** The entries of the list that no exclusion filter of the element leaves out. */
function shownEntries({ excludeFilter, excludeFilters, excludeFiltersSize }: angular.IAttributes) {
  // The number of filters is fixed when the template is built, so the size must be a literal
  // number in the markup. A size of 2 alone gives 'list | excludeDomain:excludeFilters[0] |
  // excludeDomain:excludeFilters[1]'.
  const count = excludeFilters ? Number(excludeFiltersSize) || 0 : 0
  const queries = Array.from({ length: count }, (_, index) => `excludeFilters[${index}]`)
  if (excludeFilter !== undefined) queries.unshift('excludeFilter')
  return ['list', ...queries.map((query) => `excludeDomain:${query}`)].join(' | ')
}

const template = (_element: JQLite, attributes: angular.IAttributes) => `
  <div class="list" role="listbox">
    <button type="button" class="item item-icon-right double-line" role="option"
      ng-repeat="(key, item) in ${shownEntries(attributes)} track by item.$id"
      ng-class="{ 'item-selected': isSelected(item) }" ng-attr-aria-selected="{{ isSelected(item) }}"
      ng-click="select(item)">
      {{ display(item) }}
      <i class="icon" ng-class="{ 'ion-ios-checkmark-empty choose-check-white': isSelected(item) }"></i>
    </button>
  </div>`

/** A list of instances of which one can be chosen. */
export const domainList = () => ({
  restrict: 'E',
  scope: {
    list: '=?',
    selectedEntry: '=?',
    excludeFilter: '=?',
    excludeFilters: '=?',
    loadAction: '&?',
    onSelect: '&?',
    toStringMethod: '@',
  },
  template,
  link(scope: ListScope, _element: JQLite, attributes: angular.IAttributes) {
    if (!attributes.list && !attributes.loadAction)
      throw new Error(
        'Directive[domainList]: You must either a provide an existing list or a load function!',
      )

    // Holds the choice made for the first row until the method name changes. If that item lacks
    // the named method, toString serves for the other rows too.
    let method: string | null = null
    scope.$watch('toStringMethod', () => {
      method = null
    })
    scope.display = (item) => {
      const { toStringMethod = '' } = scope
      const operations = item as unknown as Record<string, () => unknown>
      // The first row decides for all, so that they read alike.
      if (toStringMethod)
        method ??= typeof operations[toStringMethod] === 'function' ? toStringMethod : 'toString'
      return operations[method ?? 'toString']?.()
    }

    // Compares ids, so another instance of the same record still counts as chosen.
    scope.isSelected = ({ $id }) => scope.selectedEntry?.$id === $id
    scope.select = (item) => {
      scope.selectedEntry = item
      // The attribute is expected to name a function, not to call it, so evaluating it yields the
      // function to tell.
      const tell = scope.onSelect?.()
      if (typeof tell === 'function') tell(item)
    }

    scope.load = () => {
      // A missing bind-list attribute counts as 'true'; any other value turns loading off.
      if (!['true', undefined].includes(attributes.bindList)) return
      const load = scope.loadAction?.()
      if (typeof load === 'function') (load() as LiveObject).$bindToScope(scope, 'list')
    }
    if (attributes.autoLoad === 'true') scope.load()
  },
})
