/*
 * Builds one GET request factory for each collection whose files can be zipped. They share their
 * options and differ only in the path, to which the serialized filter is added as a query.
 */
import { idPath } from '~/core-utilities/id-path'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { HttpMethod } from '~/state/enums'
import {
  getPageFilterParams,
  serializeFilterOptions,
  serializeSortOptions,
} from '~/state/lists/filter-data'
import { buildRestFactory } from '~/state/syncing/rest-factory'

/** What a zip shall hold of an item's files. */
export interface ZipFilter {
  isArchived: boolean
  /** A folder for each task. */
  useTaskFolders?: boolean
  /** Null stands for the tasks without a milestone. */
  milestone?: string | null
}

interface ZipRequest {
  id: string
  filterData: { filterOptions: ZipFilter }
}

const options = {
  ...BASE_REDUX_LIST_OPTIONS,
  useFilterOptions: true,
  serializeFilterOptions,
  serializeSortOptions,
  defaultFilterOptions: {} as ZipFilter,
}

/**
 * For the collection "projects" and the id "p" the path is "/projects/p/zip-files?", followed by
 * the filter as JSON in filterOptions.
 */
const buildFilesZipFactory = (collection: string) =>
  buildRestFactory<ZipRequest>(
    options,
    HttpMethod.GET,
    (request) =>
      `${options.baseApiUrl}/${idPath(collection, request.id)}/zip-files?${getPageFilterParams(options, request)}`,
  )

/** By the collection of the item. */
export const zipFactories = {
  projects: buildFilesZipFactory('projects'),
  'asset-projects': buildFilesZipFactory('asset-projects'),
  tasks: buildFilesZipFactory('tasks'),
  'asset-tasks': buildFilesZipFactory('asset-tasks'),
  'file-requirements': buildFilesZipFactory('file-requirements'),
  'asset-file-requirements': buildFilesZipFactory('asset-file-requirements'),
}

/**
 * Derived from the keys above, so a collection added there is accepted here too, and a misspelt
 * one fails to compile.
 */
export type ZippedCollection = keyof typeof zipFactories
