/*
 * Opens the hosted picker and brings the chosen files into the app's storage. `pickFiles` has the
 * gateway sign the picking, waits for the choice and runs `bring` for the items side by side.
 * `bring` gets a signed place from the gateway, has the picking service store the file there,
 * reports that and runs the success action. Picking fills the first half of the progress, storing
 * the second. The provider collects key, container and SDK, which must be set before `$get` runs.
 */
import { getOrganization } from '~/app/model/selectors'
import { getExtension } from '~/core-utilities/file-names'
import type { DomainLink } from '~/domain/entities'
import type { FileUsage } from '~/files/file-usage'
import { runSuccessAction } from '~/files/uploads/success-action'
import { getServices, injectable, type Services } from '~/platform/services'
import {
  CLOSED,
  PICKER_DEFAULTS,
  type PickedItem,
  type PickerOptions,
  type PickerSdk,
  type StoreOptions,
} from './picker-sdk'

interface Place {
  path: string
  firebasePath?: string | null
}

/** Where the picked files go. */
interface HostedUpload extends Partial<Place> {
  /**
   * Asked once for each item. Its answer replaces both fields of the place, so a `firebasePath` it
   * leaves out becomes null even when the upload has one.
   */
  getPath?(): Place
  filename?: string
  /**
   * Wins over `filename`. The extension of the picked file is appended to either.
   */
  getFilename?(): string
  usage?: FileUsage
  attachable?: DomainLink | null
  onSuccess?: string
  onSuccessLocals?: object
}

/**
 * Serves both as the type of `services` and as the list that `$get` looks up, so the two cannot
 * drift apart.
 */
const NEEDS = [
  '$ngRedux',
  'awsS3RequestService',
  'FileStackNotificationsService',
  'FirebaseQueueService',
] as const

/** Lets members pick files from their other services, which bring them into the app's storage. */
export class FileStack {
  constructor(
    private readonly services: Pick<Services, (typeof NEEDS)[number]>,
    private readonly container: string,
    private readonly sdk: PickerSdk | null,
  ) {}

  /**
   * Gives a list or null, just as `pickFiles` does.
   */
  pickFile(upload: HostedUpload) {
    return this.pickFiles(upload, { multiple: false })
  }

  /** Gives the ids of the new files, or null when the picker was closed without a choice. */
  async pickFiles(
    upload: HostedUpload,
    pickerOptions: Partial<PickerOptions> = {},
    storeOptions: Partial<StoreOptions> = {},
  ) {
    const { $ngRedux, awsS3RequestService, FileStackNotificationsService: notes } = this.services
    // Read before the picker opens, so the files go to this organization even if another is
    // selected meanwhile.
    const org = getOrganization($ngRedux.getState())?.$id
    if (!org) throw new Error('No organization selected')
    const { sdk } = this
    if (!sdk) throw new Error('The picking service is not installed')
    const { path = '/' } = upload
    // Store options may replace the container but not the path, which `bring` sets anew for each
    // file.
    const store = { location: 'S3', container: this.container, ...storeOptions, path }
    const authorization = await awsS3RequestService.requestFilestackPick({ organizationId: org })
    const items = await new Promise<PickedItem[] | null>((resolve, reject) =>
      sdk.pick(
        { ...PICKER_DEFAULTS, ...pickerOptions, ...authorization },
        resolve,
        (error) => (error.code === CLOSED ? resolve(null) : reject(error)),
        (percentage, item = {}) =>
          notes.createNotification(item, upload).progressSubject.next(percentage / 2),
      ),
    ).finally(() => notes.getCancelledBlobs([]))
    // An empty choice gives an empty list. The first failure rejects the whole, while the other
    // items carry on.
    return (
      items &&
      Promise.all(items.map((item) => this.bring(sdk, item, { ...upload, path }, store, org)))
    )
  }

  /** From the picking service into storage, and into its place. */
  private async bring(
    sdk: PickerSdk,
    item: PickedItem,
    upload: HostedUpload & Place,
    options: StoreOptions,
    org: string,
  ) {
    const { awsS3RequestService: gateway, FileStackNotificationsService } = this.services
    const note = FileStackNotificationsService.createNotification(item, upload)
    const { filename, getFilename, getPath, usage, attachable = null } = upload
    const { path, firebasePath = null } = getPath?.() ?? upload
    const { url = '', mimetype = '' } = item
    try {
      // The handle is the last part of the item's address: one that ends in `/abc` gives `abc`.
      const { firebaseId: fileId, ...target } = await gateway.requestFilestackStore({
        org,
        handle: url.split('/').at(-1) ?? '',
        filename: `${getFilename?.() ?? filename}.${getExtension(item.filename)}`,
        mimetype,
        path,
        firebasePath,
        usage,
        attachable,
      })
      // Signed for storing this file, apart from the pair that opened the picker.
      const { policy, signature } = target
      const place = `${target.path}/${target.name}`
      await new Promise((resolve, reject) =>
        sdk.store(
          `${url}?${new URLSearchParams({ policy, signature })}`,
          { ...options, mimetype, filename: item.filename, path: place, policy, signature },
          resolve,
          (error) => {
            console.error('The picking service could not store a file', error)
            // The caller learns which record and item failed; the SDK's own error goes to the
            // console alone.
            reject({ fileId, item })
          },
          (percentage) => {
            // With 40 percent stored this gives 70, as picking has counted up to 50.
            note.progress = 50 + percentage / 2
            note.progressSubject.next(note.progress)
          },
        ),
      )
      // Waits while the gateway is preparing. If it never gets ready this gives null, and the next
      // report is sent all the same.
      await gateway.reportFilestackStoreSuccess({ fileId })
      await gateway.reportUploadSuccess({ fileId })
      // The file is there, whatever becomes of its place.
      await runSuccessAction(this.services.FirebaseQueueService, upload, fileId).catch(() => {})
      note.deferred.resolve(fileId)
      return fileId
    } catch (error) {
      // The note and the caller both hear of the failure.
      note.deferred.reject(error)
      throw error
    }
  }
}

/** Set up when the app starts. */
export class FileStackProvider {
  private key = ''
  private container = ''
  private script: PickerSdk | null = null

  /**
   * Without an argument it gives the current key and changes nothing; `storeContainer` works
   * alike.
   */
  apiKey(value = this.key) {
    this.key = value
    return value
  }

  storeContainer(value = this.container) {
    this.container = value
    return value
  }

  /** Without it every other way to pick files works as before. */
  sdk(value: PickerSdk | null) {
    this.script = value
  }

  $get = injectable(['$injector'], ($injector) => {
    // Key and container are read at this moment, so setting them later does not reach a service
    // already built.
    this.script?.setKey(this.key)
    return new FileStack(getServices($injector, NEEDS), this.container, this.script)
  })
}

declare module '~/platform/services' {
  interface Services {
    FileStack: FileStack
  }
}
