/*
 * Adds to a domain class the fields and commands of a requirement that asks for files. The
 * collection of `Base` settles, when the class is built, which command prefix and which permission
 * check apply. The static methods do the work from ids or plain records, and the instance methods
 * call them with their own id or with `this`. `$generateFileRequest` names the place for an
 * upload, while `$addFileDomain` and `$replaceAsset` send the command that ties a file to the
 * requirement.
 */
import { getAsString, getId } from '~/core-utilities/links'
import { domainMixin, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { getFileId } from '~/files/file-kinds'
import { filesCollectionPath, getCollectionPath, getFilesPath } from '~/requirements/file-path'
import { isAssetCollection } from '~/requirements/requirement-record'
import { canAddAssetFile, canAddFile } from '~/requirements/status-permissions'

/** What all requirements for files have in common. */
export const AbstractFileRequirementProvider = domainMixin(
  {
    type: { type: 'Domain', domainClass: 'RequirementTypeDomain', nullable: true },
    minimumFileCount: { type: 'number', min: 0, defaultValue: 1 },
    maximumFileCount: { type: 'number', min: 1, defaultValue: 1 },
    /** As many files are asked for as the two say, not about as many. */
    countIsEnforced: { type: 'boolean', defaultValue: false },
    files: { type: 'DomainCollection', domainClass: 'FileFulfillmentDomain', link: 'requirement' },
  },
  ['$q', 'FirebaseQueueService', 'FirebaseUtil'],
  (Base, { $q, FirebaseQueueService, FirebaseUtil }) => {
    const isOfAsset = isAssetCollection(Base.COLLECTION)
    const commands = isOfAsset ? 'asset-requirements' : 'requirements'
    // `method` comes after the spread, so a payload can't override it. For an asset collection,
    // "files/add-file" is sent as "asset-requirements/files/add-file".
    const send = (method: string, payload: object) =>
      sendCommand(FirebaseQueueService, { ...payload, method: `${commands}/${method}` })
    // Gives a rejected promise and does not throw, so callers meet a missing argument in the same
    // way as a failed command.
    const refuse = (operation: string, missing: string) =>
      $q.reject(`${Base.$name}.${operation} missing required argument ${missing}`)

    // The methods name this class and not `this` when they call its statics. They can be passed
    // around on their own, but a static overridden in a subclass is not picked up by them.
    return class AbstractFileRequirement extends Base {
      static readonly fallbackIdProperty = 'requirementId'
      static readonly createFallbackMethod = `${commands}/create`
      static readonly updateFallbackMethod = `${commands}/update`
      static readonly updateStatusFallbackMethod = `${commands}/status/update`

      static readonly canAddFile = isOfAsset ? canAddAssetFile : canAddFile

      /** Puts an uploaded file into a requirement, at the place that its folder names. */
      static $addFileDomain(requirementId: string, file: unknown) {
        // Checked before `getFileId`, so that no command goes out without a file.
        if (!file) return refuse('$addFileDomain', 'fileDomain')
        return send('files/add-file', { requirementId, fileId: getFileId(file) })
      }

      /** Puts another version into the place of a fulfilment. */
      static $replaceAsset(
        requirementId: string,
        fulfillmentId: string | null | undefined,
        file: unknown,
      ) {
        // Both are needed: without the fulfilment there is no place whose file could be replaced.
        if (!file || !fulfillmentId) return refuse('$replaceAsset', 'fileDomain or fulfillmentId')
        return send('files/replace-file', { requirementId, fulfillmentId, fileId: getFileId(file) })
      }

      static $getName(name: string, currentFileCount = 0) {
        // The number is that of the next file: with 2 files present "Plan" becomes "Plan (3)", and
        // with none it stays "Plan".
        return currentFileCount ? `${name} (${currentFileCount + 1})` : name
      }

      static $getPath(requirement: object) {
        return getFilesPath(requirement, Base.COLLECTION)
      }

      static $getCollectionPath() {
        return getCollectionPath(Base.COLLECTION)
      }

      /** Where a new file goes: into a place of its own, or into that of a fulfilment. No path, no upload. */
      static $generateFileRequest(requirement: object, fulfillment?: object | null) {
        // The path is folder, slot and a new key. A given fulfilment lends its id as the slot, so
        // versions of one file share a slot, while the fresh last key keeps each version apart. If
        // the folder is falsy, `path` is that falsy value, which callers must take as a refusal.
        const folder = AbstractFileRequirement.$getPath(requirement)
        const slot = getId(fulfillment) || FirebaseUtil.generateKey()
        return {
          path: folder && [folder, slot, FirebaseUtil.generateKey()].join('/'),
          firebasePath: filesCollectionPath(Base.COLLECTION),
          filename: getAsString(requirement) ?? '',
        }
      }

      $getPath() {
        return AbstractFileRequirement.$getPath(this)
      }

      $getCollectionPath() {
        return AbstractFileRequirement.$getCollectionPath()
      }

      $generateFileRequest(fulfillment?: object | null) {
        return AbstractFileRequirement.$generateFileRequest(this, fulfillment)
      }

      /**
       * Goes through `toString`, so a class that overrides it also changes the names given here.
       */
      $getName(currentFileCount?: number) {
        return AbstractFileRequirement.$getName(this.toString(), currentFileCount)
      }

      /**
       * Passes on the id alone; a file without one is refused like a missing file.
       */
      $addFileDomain(file: object) {
        return AbstractFileRequirement.$addFileDomain(this.$id, getId(file))
      }

      /**
       * Both arguments are reduced to ids first, so a fulfilment that has no id yet leads to a
       * refusal.
       */
      $replaceAsset(fulfillment: object, file: object) {
        return AbstractFileRequirement.$replaceAsset(this.$id, getId(fulfillment), getId(file))
      }
    }
  },
)

/**
 * The key must be the name by which domain classes list this mixin in `mixins`.
 */
declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    $$AbstractFileRequirement: ServiceOf<typeof AbstractFileRequirementProvider>
  }
}
