import type { Transition } from '@uirouter/angularjs'
import type angular from 'angular'
import { getAssetModel } from '~/app/model/selectors'
import { buildLack, type FindListed, findRecord } from '~/app/navigation/record-resolves'
import type { DomainRegistry } from '~/domain/entities/registry'
import type { ScreenState } from '~/platform/pages/screens'
import type { Services } from '~/platform/services'
import { isTaggableClass } from './taggable'

type Code = typeof import('./screens')

/** Assets are what is tagged here. */
const data = { record: { param: 'id', className: 'AssetDomain' } } as const

export const loadScreens = () => import('./screens')

/** As its page shows it, which leads here. */
const findChosenAsset: FindListed = (state, id) => {
  const asset = getAssetModel(state)
  return asset?.id === id ? asset : null
}

/** Null for what can't be tagged, and for what can't be had. Like the page, it waits for the user. */
const resolveTaggable = (
  sourceName: string,
): angular.Injectable<(...services: never[]) => unknown> => [
  '$transition$',
  '$domain',
  '$injector',
  'currentUser',
  ($transition$: Transition, $domain: DomainRegistry, $injector: Services['$injector']) => {
    const { collection, id } = $transition$.params()
    const Class = collection && $domain.getDomainClass(collection)
    if (!isTaggableClass(Class)) return null
    return findRecord(Class, id, $injector, findChosenAsset).catch((error) => {
      const lack = buildLack('data.tags.errors.failed.to.load.message', sourceName, error)
      if (lack.canRetry) throw lack
      return null
    })
  },
]

/** The page on which an organization's tags are made, edited and deleted. */
export const createManageTagState = ({
  name,
  viewName,
  manageTaggablesName,
}: {
  name: string
  viewName: string
  /** The page that leads there. */
  manageTaggablesName: string
}): ScreenState<Code> => ({
  name,
  url: '/data-tags/manage/:collection/:id',
  data,
  views: {
    [viewName]: {
      template: ({ dataTagsManagePage }) => dataTagsManagePage,
      controller: 'DataTagsManageController',
      controllerAs: 'dataTagsMgmt',
      cache: false,
    },
  },
  resolve: { manageTaggablesName: () => manageTaggablesName },
})

/** The page on which one record gets its tags. */
export const createManageTaggablesState = ({
  name,
  viewName,
  sourceName,
  manageName,
}: {
  name: string
  viewName: string
  /** The page that leads there. */
  sourceName: string
  manageName: string
}): ScreenState<Code> => ({
  name,
  url: '/data-tags/manage-tags/:collection/:id',
  data,
  views: {
    [viewName]: {
      template: ({ dataTagsTaggedPage }) => dataTagsTaggedPage,
      controller: 'DataTagsManageTaggedController',
      controllerAs: 'manageDataTags',
      cache: false,
    },
  },
  resolve: {
    taggable: resolveTaggable(sourceName),
    sourceName: () => sourceName,
    manageName: () => manageName,
  },
})
