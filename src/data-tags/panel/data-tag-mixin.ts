import type angular from 'angular'
import { bindToExit } from '~/core-utilities/misc'
import type { Taggable } from '~/data-tags/taggable'
import type { ResponseApi, ResponseMode } from '~/forms/legacy-response/response-api'
import { injectable } from '~/platform/services'
import type { TagListHost } from './data-tag-mixin-filter'

/** The view model of a page that shows a record's tags. */
export interface DataTagHost extends TagListHost {
  /** By the ids of the entries; the editors fill it. */
  formApis?: Record<string, ResponseApi>
}

export interface TagManager {
  bindTags(record: Taggable): void
  destroy(): void
  getTagCount(): number
  isEditMode(): boolean
  /** Whether any tag has questions by now. */
  canEdit(): boolean
  getMode(): ResponseMode | undefined
  setEditMode(): void
  setViewMode(): void
  /** Rejects when anything could not be stored; all stays open then. */
  save(): angular.IPromise<void>
  revert(): angular.IPromise<void>
  isWorking(): boolean
}

type BuildDataTagMixin = (vm: DataTagHost, scope: angular.IScope) => TagManager

/** Shows and edits what is answered to all tags of a record together. */
export const buildDataTagMixin = injectable(
  ['$q', 'DataTagMixinFilter'],
  ($q, DataTagMixinFilter): BuildDataTagMixin =>
    (vm, scope) => {
      const list = DataTagMixinFilter(vm, scope)
      let isWorking = false

      /** An editor goes with the entry that it was for. */
      const getApis = () => (vm.dataTagList ?? []).flatMap(({ $id }) => vm.formApis?.[$id] ?? [])
      const isEditMode = () => getApis().some((api) => api.isEditMode())
      const setMode = (mode: ResponseMode) => {
        for (const api of getApis()) api.setMode(mode)
      }
      const destroy = () => {
        list.destroyFiltering()
        // Until it is known whether there are any.
        vm.dataTagResponses = undefined
        vm.formApis = {}
      }

      const save = async () => {
        if (isWorking) return
        isWorking = true
        try {
          const outcomes = await Promise.allSettled(getApis().map((api) => api.save()))
          const failure = outcomes.find((outcome) => outcome.status === 'rejected')
          if (failure) throw failure.reason
          setMode('response-view')
        } finally {
          isWorking = false
          scope.$applyAsync()
        }
      }
      const revert = async () => {
        await Promise.all(getApis().map((api) => api.revert()))
        scope.$applyAsync(() => setMode('response-view'))
      }

      bindToExit(
        scope,
        () => isEditMode() && getApis().some((api) => api.isAtRisk()),
        () => {
          // The page may be kept, and shows what is stored when it comes back.
          if (isEditMode()) revert()
        },
      )
      // Editors that come up while others are open join them.
      scope.$watch(
        () => isEditMode() && getApis().length,
        (isEditing) => isEditing && setMode('response-edit'),
      )

      return {
        bindTags(record) {
          destroy()
          list.initFiltering(record.$getDataTagsRelations())
        },
        destroy,
        getTagCount: () => list.size(),
        isEditMode,
        canEdit: () => getApis().some((api) => api.hasQuestions()),
        getMode: () => getApis()[0]?.getMode(),
        setEditMode: () => setMode('response-edit'),
        setViewMode: () => setMode('response-view'),
        save: () => $q.resolve(save()),
        revert: () => $q.resolve(revert()),
        isWorking: () => isWorking,
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    DataTagMixin: BuildDataTagMixin
  }
}
