import type { RecordLink } from '~/core-utilities/links'
import type { FormResponseRecord } from '~/forms/form-record'
import type { TaskStatus } from '~/tasks/task-status'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from './names'

type LinkedName = RecordLink & { name?: string }

interface Requirement {
  id: string
  /** Tells files from forms, and what is asked for one asset from the rest. */
  collection: string
  name: string
  description?: string
  status?: TaskStatus
  /** Those that the member may give it now. */
  validStatuses?: readonly TaskStatus[]
  org?: string
  /** The project's id. */
  prj?: string
  task?: LinkedName
  /** For one asset only, as are the next two. */
  assetTask?: LinkedName
  ast?: string
  /** The template's requirement that it was made from. */
  requirement?: RecordLink | null
  lastUpdated?: number
}

/** A requirement for files as the server gives it; dates are in milliseconds. */
export interface FileRequirement extends Requirement {
  minimumFileCount?: number
  maximumFileCount?: number
  countIsEnforced?: boolean
  metrics?: { fileUploadedCount?: number; fileRejectedCount?: number }
}

export interface FormRequirement extends Requirement {
  form?: RecordLink & { title?: string }
  formResponse?: FormResponseRecord | null
  metrics?: { formFieldComplete?: number; formFieldTotal?: number }
}

export type RequirementRecord = FileRequirement | FormRequirement

const FILE_COLLECTIONS = [FILE_REQUIREMENT_COLLECTION, ASSET_FILE_REQUIREMENT_COLLECTION]
const FORM_COLLECTIONS = [FORM_REQUIREMENT_COLLECTION, ASSET_FORM_REQUIREMENT_COLLECTION]

export const isFileCollection = (collection: unknown) =>
  FILE_COLLECTIONS.some((name) => name === collection)
export const isFormCollection = (collection: unknown) =>
  FORM_COLLECTIONS.some((name) => name === collection)
export const isFileRequirement = (record: RequirementRecord): record is FileRequirement =>
  isFileCollection(record.collection)
export const isFormRequirement = (record: RequirementRecord): record is FormRequirement =>
  isFormCollection(record.collection)

/** Of requirements, tasks and the like: those of an asset have it in their names. */
export const isAssetCollection = (collection: string) => collection.includes('asset')

export type FileAssetStatus = 'submitted' | 'approved' | 'rejected' | 'archived'

/** One version of a fulfilment's file, with what was said of it. */
export interface FileAssetRecord {
  id: string
  collection: string
  status?: FileAssetStatus
  isArchived?: boolean
  validStatuses?: readonly FileAssetStatus[]
  dateCreated?: number
  file?: FileRecord
}

export interface FileRecord {
  id: string
  name?: string
  type?: string
  mimeType?: string
  /** Where the server says how to reach its picture. */
  url?: string
}

/** A place in a file requirement, with the file that it holds. */
export interface FulfillmentRecord {
  id: string
  collection: string
  /** From 1, within the requirement. */
  ord?: number
  /** The task's id, or that of the asset's task. */
  tsk?: string
  aTk?: string
  status?: FileAssetStatus
  currentFileAsset?: FileAssetRecord
}
