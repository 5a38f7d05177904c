/*
 * Maps the collection of a record to the page that shows it and to the model that page works in. A
 * caller looks up the target by collection, takes `state`, calls `model` with the record for the
 * next organization, project and asset, and passes the record's id under `param`. The small
 * helpers read those places off a record, from a plain id or from a link.
 */
import type { NextModel } from '~/app/model/hydrate-model'
import {
  assetFileRequirementStates,
  assetFormRequirementStates,
  assetProjectStates,
  assetsStates,
  assetTasksStates,
  personnelStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
  projectStates,
  projectTasksStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { ASSET_COLLECTION } from '~/assets/names'
import { getAsLink, getCollection, getLink } from '~/core-utilities/links'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_ASSET_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'

/** What records tell of the organization, project and asset that they belong to. */
interface PlacedRecord {
  org?: string
  prj?: string
  ast?: string
  /** Of a task: it belongs to the project's template. */
  assetSpecific?: boolean
}

interface Target {
  /** The model that the record's page works in; without it the model stays. */
  model?(record: object): NextModel
  /**
   * A function where the page depends on the record itself, as for tasks.
   */
  state: string | ((record: object) => string)
  /** The page's parameter for the record's id. */
  param?: string
}

/**
 * Only a cast: nothing is checked, so each field may be missing.
 */
const placeOf = (record: object) => record as PlacedRecord
/**
 * No id gives null and not a link without one, which lets `??` go on to the link field.
 */
const link = (collection: string, id?: string) => (id ? { id, collection } : null)

const organizationOf = (record: object) =>
  link(ORGANIZATION_COLLECTION, placeOf(record).org) ?? getLink(record, 'organization')
/**
 * No second source here: without `ast` the asset is null.
 */
const assetOf = (record: object) => link(ASSET_COLLECTION, placeOf(record).ast)
const projectOf = (record: object) =>
  link(PROJECT_COLLECTION, placeOf(record).prj) ?? getLink(record, 'project')

const inProject = (record: object): NextModel => ({
  organization: organizationOf(record),
  project: projectOf(record),
})
/**
 * With `org: 'o2'`, `prj: 'p9'` and `ast: 'a9'` this gives links to all three.
 */
const inAsset = (record: object): NextModel => ({ ...inProject(record), asset: assetOf(record) })

/** The page of each kind of record that has one. */
export const NAVIGATION_TARGETS: Partial<Record<string, Target>> = {
  teams: { state: personnelStates.teamsDetail, param: 'teamId' },
  [PROJECT_COLLECTION]: {
    // The project is its own place, so its link is made from the record and not read from a field.
    model: (project) => ({ organization: organizationOf(project), project: getAsLink(project) }),
    state: projectStates.tasks,
  },
  [ASSET_PROJECT_COLLECTION]: {
    // The asset comes from the `asset` link; `ast` is not looked at for this kind.
    model: (record) => ({ ...inProject(record), asset: getLink(record, 'asset') }),
    state: assetProjectStates.tasks,
  },
  [ASSET_COLLECTION]: {
    // The project is left out, so a record like `a1` of `o1` gives an organization and an asset
    // only.
    model: (asset) => ({ organization: organizationOf(asset), asset: getAsLink(asset) }),
    state: assetsStates.assetsHome,
  },
  [TASK_COLLECTION]: {
    model: inProject,
    state: (task) =>
      (placeOf(task).assetSpecific ? templateTasksStates : projectTasksStates).requirements,
    param: 'taskId',
  },
  [ASSET_TASK_COLLECTION]: {
    model: inAsset,
    state: assetTasksStates.requirements,
    param: 'taskId',
  },
  [FILE_REQUIREMENT_COLLECTION]: {
    model: inProject,
    state: projectFileRequirementStates.details,
    param: 'requirementId',
  },
  [FORM_REQUIREMENT_COLLECTION]: {
    model: inProject,
    state: projectFormRequirementStates.details,
    param: 'requirementId',
  },
  [ASSET_FILE_REQUIREMENT_COLLECTION]: {
    model: inAsset,
    state: assetFileRequirementStates.details,
    param: 'requirementId',
  },
  [ASSET_FORM_REQUIREMENT_COLLECTION]: {
    model: inAsset,
    state: assetFormRequirementStates.details,
    param: 'requirementId',
  },
}

/** A file leads to the page of its requirement. */
export const hasPage = (link: unknown) =>
  [FILE_ASSET_COLLECTION, ...Object.keys(NAVIGATION_TARGETS)].includes(getCollection(link) ?? '')
