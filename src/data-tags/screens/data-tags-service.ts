import type angular from 'angular'
import { injectable } from '~/platform/services'
import template from './tag-create.html?raw'
import type { DataTag } from './tag-lists'

interface DataTagsService {
  /** Opens the dialog for a tag, or for a new one. It rejects when it is closed without a save. */
  createOrUpdateDataTag(dataTag: DataTag | null): angular.IPromise<unknown>
}

export const buildDataTagsService = injectable(
  ['$modal'],
  ($modal): DataTagsService => ({
    createOrUpdateDataTag: (dataTag) =>
      $modal.show({
        template,
        controller: 'DataTagsCreateController',
        controllerAs: 'dataTagCreate',
        locals: { dataTag },
      }),
  }),
)

declare module '~/platform/services' {
  interface Services {
    DataTagsService: DataTagsService
  }
}
