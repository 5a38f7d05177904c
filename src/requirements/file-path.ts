/*
 * Builds the storage path of a requirement's files from ids, and the matching path of collection
 * names. Both choose between the project's and the asset's form by the collection's name, so their
 * levels stay in step.
 */
import { getId, getLinkId } from '~/core-utilities/links'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { FILE_ASSET_COLLECTION, FILE_FULFILLMENT_COLLECTION } from './names'
import { isAssetCollection } from './requirement-record'

/** Where a requirement's files lie in storage; null while it does not know all that is above it. */
export function getFilesPath(requirement: object, collection: string) {
  const { org, prj, ast }: { org?: string; prj?: string; ast?: string } = requirement
  const isOfAsset = isAssetCollection(collection)
  // For an asset the parts may be O1, P1, A1P1, T1 and R1, giving 'O1/P1/A1P1/T1/R1'. Testing ast
  // and prj first keeps a missing id from being joined in as the text 'undefined'.
  const parts = [
    org,
    prj,
    ...(isOfAsset ? [ast && prj && `${ast}${prj}`] : []),
    getLinkId(requirement, isOfAsset ? 'assetTask' : 'task'),
    getId(requirement),
  ]
  // One missing or empty part voids the whole path, since leaving it out would shift the later
  // levels.
  if (parts.every((part) => typeof part === 'string' && part !== '')) return parts.join('/')
  console.warn('unable to fetch path for ', requirement)
  return null
}

/** The collections above a requirement's files. */
export const getCollectionPath = (collection: string) =>
  [
    ORGANIZATION_COLLECTION,
    PROJECT_COLLECTION,
    ...(isAssetCollection(collection)
      ? [ASSET_PROJECT_COLLECTION, ASSET_TASK_COLLECTION]
      : [TASK_COLLECTION]),
    collection,
  ].join('/')

/**
 * Adds the two levels below a requirement, its fulfilments and their file versions.
 */
export const filesCollectionPath = (collection: string) =>
  [getCollectionPath(collection), FILE_FULFILLMENT_COLLECTION, FILE_ASSET_COLLECTION].join('/')
