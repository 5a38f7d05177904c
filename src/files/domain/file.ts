import { firstValueFrom } from 'rxjs'
import { getExtension } from '~/core-utilities/file-names'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { type DomainLink, domainClass, json, type ServiceOf } from '~/domain/entities'
import { fileIsImage, getFileId } from '~/files/file-kinds'
import type { FileUsage } from '~/files/file-usage'
import { FILE_CLASS_NAME, FILE_COLLECTION } from '~/files/names'
import type { PictureSizes, Previews, ThumbnailOptions } from './previews'
import { buildThumbnailFinder } from './thumbnails'

/** What is to be done with a picked file. */
interface UploadData {
  /** Who took it, and for which organization; those of now, where it isn't given. */
  user?: string | null
  org?: string | null
  bucket?: string | null
  /** Without extension, like `filename`: the file's own is added. */
  name?: string | null
  filename?: string | null
  path: string
  firebasePath?: string | null
  /** Where it lies on the phone. */
  fileUri?: string | null
  usage?: FileUsage
  metadata?: object | null
  attachable?: DomainLink | null
}

/** The record of a stored file. The gateway writes it, the app only reads. */
export const FileDomainProvider = domainClass(
  {
    className: FILE_CLASS_NAME,
    collection: FILE_COLLECTION,
    fields: {
      attachable: { type: 'DomainLink', nullable: true },
      name: { type: 'string' },
      path: { type: 'string' },
      bucket: { type: 'string' },
      firebasePath: { type: 'string', nullable: true },
      /** "available" once the content is there. */
      s3Status: { type: 'string', inList: ['pending', 'available'] },
      md: json<PictureSizes['md']>({ nullable: true }),
      mimeType: { type: 'string' },
      tb: json<Previews>({ nullable: true }),
      pv: json<Previews>({ nullable: true }),
      uploadedBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      uploadedOn: { type: 'Date' },
    },
  },
  ['$q', 'AwsS3GatewayService', 'awsS3RequestService', 'FileUrlCache'],
  (Base, { $q, AwsS3GatewayService, awsS3RequestService, FileUrlCache }) => {
    const findUrl = async (id: string) =>
      FileUrlCache.get(id)?.url || (await awsS3RequestService.getFileUrl(id))

    const findThumbnail = buildThumbnailFinder({ awsS3RequestService, FileUrlCache })

    class FileDomain extends Base {
      static getFileId = getFileId
      static fileIsImage = fileIsImage

      /** Starts the upload of one picked file; a request that cannot be sent throws. */
      static uploadFile(file: File | undefined, data: UploadData) {
        const addExtension = (name?: string | null) =>
          name ? `${name}.${getExtension(file?.name)}` : null
        return AwsS3GatewayService.addFile({
          user: data.user ?? getSignedInUserId(),
          bucket: data.bucket ?? null,
          name: addExtension(data.name),
          filename: addExtension(data.filename),
          path: data.path,
          firebasePath: data.firebasePath ?? null,
          file,
          fileUri: data.fileUri ?? null,
          usage: data.usage,
          metadata: data.metadata,
          attachable: data.attachable ?? null,
          org: data.org,
        })
      }

      /** The address of the whole file; null when there is none for this member. */
      static getUrl(id: string) {
        return $q.resolve(findUrl(id))
      }

      getUrl() {
        return FileDomain.getUrl(this.$id)
      }

      isImage() {
        // Only pictures are shown from the device.
        return FileUrlCache.has(this.$id) || fileIsImage(this)
      }

      /** An address that shows the picture in about the given size; null when there is none. */
      getThumbnailUrl(options: ThumbnailOptions) {
        return $q.resolve(firstValueFrom(this.thumbnailUrl$(options), { defaultValue: null }))
      }

      /** The same as a stream of one address. It waits for a thumbnail only while somebody listens. */
      thumbnailUrl$(options: ThumbnailOptions) {
        return findThumbnail(this, options)
      }

      override toString() {
        return this.name
      }
    }
    return FileDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    FileDomain: ServiceOf<typeof FileDomainProvider>
  }
}
