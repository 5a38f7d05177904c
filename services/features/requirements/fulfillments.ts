/*
 * Describes two collections, the places that files take under a requirement and the versions of a
 * file that come to lie in such a place. A place links to its current version and keeps a copy of
 * that version's status, from which the counts of the requirement are made. A decision on a
 * version passes the review right, then a hook copies the status to the place and lets
 * followRejections settle the status of the task. When a place itself changes or is deleted, its
 * own hook asks followRejections again.
 */
import { truncateName } from '../../../src/core-utilities/file-names'
import type { Store } from '../../data/store'
import {
  type Branch,
  type Collection,
  isBranch,
  type Link,
  linkIn,
  may,
  nobody,
  type Permission,
  pathTo,
  type Right,
  readLinked,
  type Status,
  showRecord,
  type Value,
} from '../../model'
import { followRejections, isNewlyRejected } from './rejections'
import { kindOf } from './requirement'

/** What names the place of a fulfilment and of its files. */
const PLACE: Collection['fields'] = {
  org: { type: 'id', to: 'organizations', isFixed: true },
  tsk: { type: 'id', to: 'tasks', isFixed: true },
  aTk: { type: 'id', to: 'asset-tasks', isFixed: true },
}

const assetOf = (store: Store, fulfillment: Branch) => {
  const link = linkIn(fulfillment, 'currentFileAsset')
  const asset = link && store.read(pathTo(link))
  return isBranch(asset) ? asset : null
}

/**
 * The argument may be null, and the requirement may be gone by the time a hook runs. Both end in
 * null, on which followRejections finds no task and returns.
 */
function readRequirement(store: Store, fulfillment: Value | null) {
  const link = linkIn(fulfillment, 'requirement')
  const requirement = link && store.read(pathTo(link))
  return isBranch(requirement) ? requirement : null
}

const LONGEST_NAME = 12

function nameOfFulfillment(store: Store, fulfillment: Branch) {
  const requirement = linkIn(fulfillment, 'requirement')
  const name = String((requirement && store.read(`${pathTo(requirement)}/name`)) ?? '')
  // Trimming drops the space that is left over when the name or the number is empty.
  return `${truncateName(name, LONGEST_NAME)} ${fulfillment.ord ?? ''}`.trim()
}

/** What was accepted is harder to take away than what waits. */
const mayDelete: Right = ({ store }, fulfillment): Permission => {
  const requirement = linkIn(fulfillment, 'requirement')
  const asset = assetOf(store, fulfillment)
  // This comes first, so a version that is archived asks for the right to archived files even if
  // its status or its requirement is approved.
  if (asset?.status === 'archived' || asset?.isArchived === true)
    return 'fulfillment_archived_delete'
  const status = requirement && store.read(`${pathTo(requirement)}/status`)
  // Either approval is enough. With a requirement in_progress and its file approved, the approval
  // right is asked for; once that file is rejected, the submission right will do.
  return [status, asset?.status].includes('approved')
    ? 'fulfillment_approval_delete'
    : 'fulfillment_submission_delete'
}

/** A rejected file is there, but does not make up the number that is asked for. */
const countFile = ({ status }: Branch) =>
  status === 'rejected' ? ['fileUploadedCount', 'fileRejectedCount'] : ['fileUploadedCount']

/** A place for one file of a requirement, whatever versions of it there were. */
export const fulfillments: Collection = {
  name: 'file-fulfillments',
  fields: {
    requirement: {
      type: 'link',
      to: ['file-requirements', 'asset-file-requirements'],
      required: true,
      isFixed: true,
    },
    ord: { type: 'number', isFixed: true },
    currentFileAsset: { type: 'link', to: 'file-assets', isFixed: true },
    /** That of its current file: an approved one is finished. */
    status: { type: 'text', isFixed: true },
    ...PLACE,
  },
  partOf: 'requirement',
  rights: { create: nobody, update: nobody, delete: mayDelete },
  belongsTo: [{ link: 'requirement', list: 'files', counts: countFile }],
  // That a file came is told in other words.
  told: { child: 'requirements.child.file.label', isSilent: () => true },
  nameOf: nameOfFulfillment,
  // Another file took the place of a rejected one, or none did.
  afterChange: (store, _id, before, after) =>
    followRejections(store, readRequirement(store, after ?? before), false),
  view: (context, fulfillment) => {
    const link = linkIn(fulfillment, 'currentFileAsset')
    const asset = assetOf(context.store, fulfillment)
    return { currentFileAsset: link && asset ? showRecord(context, link, asset) : undefined }
  },
}

const requirementOf = (store: Store, asset: Branch): Link | null => {
  const fulfillment = linkIn(asset, 'fulfillment')
  return fulfillment && linkIn(store.read(pathTo(fulfillment)), 'requirement')
}

/** An approver may take a decision back, so a file's own status never locks it. */
const review: Right = (context, asset) => {
  // The permission follows the collection of the requirement, so one in asset-file-requirements
  // asks for asset_requirement_approval_edit. Without a requirement there is nothing to hold a
  // permission against, and the answer is no.
  const requirement = requirementOf(context.store, asset)
  if (!requirement || asset.isArchived === true) return false
  return may(
    context,
    `${kindOf(requirement.collection).prefix}requirement_approval_edit`,
    requirement,
  )
}

const STATUSES: Record<string, Status> = {
  submitted: { by: review },
  approved: { by: review },
  rejected: { by: review },
  archived: { by: nobody },
}

/** One version of a fulfilment's file, and what was said of it. */
export const fileAssets: Collection = {
  name: 'file-assets',
  idName: 'fileAssetId',
  fields: {
    fulfillment: { type: 'link', to: 'file-fulfillments', isFixed: true },
    file: { type: 'link', to: 'file-metadata', isFixed: true },
    isArchived: { type: 'boolean', start: false, isFixed: true },
    updatedBy: { type: 'link', to: 'users', isFixed: true },
    ...PLACE,
  },
  partOf: 'fulfillment',
  rights: { create: nobody, update: nobody, delete: nobody },
  statuses: STATUSES,
  belongsTo: [
    { link: 'fulfillment', list: 'file-assets' },
    {
      link: 'fulfillment',
      list: 'file-asset-history',
      // An archived version stands in both lists, as the entry above has no condition.
      when: ({ isArchived }) => isArchived === true,
    },
  ],
  channels: (store, _id, asset) => {
    const requirement = requirementOf(store, asset)
    return requirement ? [[requirement, 'files']] : []
  },
  told: { messages: 'fulfillments.files', isSilent: () => true, about: requirementOf },
  nameOf: (store, asset) => {
    const fulfillment = linkIn(asset, 'fulfillment')
    const record = fulfillment && store.read(pathTo(fulfillment))
    return isBranch(record) ? nameOfFulfillment(store, record) : ''
  },
  afterChange: (store, id, before, after) => {
    // Taken from the record before, since a deleted version has none after. Its metadata is
    // removed along with it.
    const file = linkIn(before, 'file')
    if (!after && file) store.write([[pathTo(file), null]])
    const fulfillment = linkIn(after, 'fulfillment')
    if (!after || !fulfillment || after.isArchived === true) return
    const place = pathTo(fulfillment)
    // A late change to a version that is no longer the current one must not overwrite the status
    // of the place, which tells of its successor.
    if (linkIn(store.read(place), 'currentFileAsset')?.id !== id) return
    store.write([[`${place}/status`, after.status ?? null]])
    // Newness is judged by the version, so saving a rejected one again does not count as another
    // rejection.
    followRejections(
      store,
      readRequirement(store, store.read(place)),
      isNewlyRejected(before, after),
    )
  },
  view: (context, asset) => {
    const link = linkIn(asset, 'file')
    const file = readLinked(context, link)
    if (!link || !file) return { file: undefined }
    const { name, mimeType: type } = file
    // Name, type and url are added to the link; what else the metadata holds stays out of the
    // answer.
    return { file: { ...link, name, type, url: `/api/files/${link.id}/picture` } }
  },
}
