import type angular from 'angular'
import { combineLatest, from, map, type Observable, shareReplay, switchMap } from 'rxjs'
import { toldWith } from '~/core-components/page/view-states'
import { filterByProperty, sortByProperty } from '~/core-utilities/lists'
import type { TagEntry } from '~/data-tags/taggable'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { injectable } from '~/platform/services'

type FormResponse = InstanceNamed<'FormResponseDomain'>

/** An entry whose tag asks something. */
export type AnsweredTag = TagEntry & { response: string }

export interface TagListHost {
  /** By name; nothing while no record is shown. */
  dataTagList?: readonly AnsweredTag[] | null
  /** By the ids of the entries; null where it could not be loaded. */
  dataTagResponses?: Record<string, FormResponse | null>
}

const LIST = 'dataTagList'
const PAGE_SIZE = 30
/** In ms: how often the panel follows the tags of its record. */
const PAUSE = 1000

const FAILED = 'DataTagMixinFilter.toString: error occurred while updating'

const hasResponse = (entry: TagEntry): entry is AnsweredTag => Boolean(entry.response)

type BuildDataTagMixinFilter = (
  vm: TagListHost,
  scope: angular.IScope,
) => {
  /** Over all pages. */
  size(): number
  updateLimit(): void
  initFiltering(entries: LiveObject<TagEntry>): void
  destroyFiltering(): void
}

/** Lists the tags of a record that ask something, and loads what is answered to them. */
export const buildDataTagMixinFilter = injectable(
  ['BaseFilterMixin', 'FormResponseDomain', '$exceptionHandler'],
  (BaseFilterMixin, FormResponseDomain, report): BuildDataTagMixinFilter =>
    (vm, scope) => {
      const base = new BaseFilterMixin(scope, {
        vm,
        defaultSortProperty: 'name',
        filterOptions: {},
        enablePagination: true,
        pageSize: PAGE_SIZE,
      })
      const follow = <Value>(
        values$: Observable<Value>,
        take: (value: Value) => void,
        what: string,
      ) =>
        void base.activeSubscriptions.push(
          values$.subscribe({
            next: take,
            error: (error) => report(error, `${FAILED} ${what} contents`),
          }),
        )

      /** One that can't be had leaves the others in place. */
      const load = ({ $id, response }: AnsweredTag) =>
        Promise.resolve(FormResponseDomain.$get(response)).then(
          (record) => [$id, record] as const,
          (error) => {
            report(error, `${FAILED} form list contents`)
            return [$id, null] as const
          },
        )

      return {
        size: () => base.size(LIST),
        updateLimit: () => base.updateRenderLimit(LIST),
        initFiltering(entries) {
          base.registerFilter(LIST)
          const tags$ = followLoaded(entries, PAUSE).pipe(
            map((list) => childrenOf(list).filter(hasResponse)),
            shareReplay({ bufferSize: 1, refCount: true }),
          )
          const found$ = combineLatest([tags$, base.filterObservable]).pipe(
            map(([tags, text]) =>
              filterByProperty('name')(tags.sort(sortByProperty('name', true, true)), text),
            ),
            shareReplay({ bufferSize: 1, refCount: true }),
          )
          const responses$ = tags$.pipe(
            switchMap((tags) => from(Promise.all(tags.map(load)))),
            map((loaded) => Object.fromEntries(loaded)),
          )
          follow(found$, base.updateFilter(LIST, scope), 'list')
          follow(
            // Else a record with tags would seem to have none for a moment.
            toldWith(responses$, found$),
            (responses) =>
              scope.$applyAsync(() => {
                vm.dataTagResponses = responses
              }),
            'form list',
          )
        },
        destroyFiltering: () => base.destroyFiltering(),
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    DataTagMixinFilter: BuildDataTagMixinFilter
  }
}
