import { isRecord } from '~/core-utilities/is-record'

/** A picked file, a pending upload or the record of a stored file. */
interface AnyFile {
  name?: unknown
  fileUri?: unknown
  type?: unknown
  mimeType?: unknown
}

const PICTURE_EXTENSIONS = ['gif', 'png', 'jpeg', 'jpg', 'tiff']

const isText = (value: unknown): value is string => typeof value === 'string'

/** The name decides only where the type says nothing. A name without a dot counts whole. */
export function isImageFile(file: unknown) {
  if (!isRecord<AnyFile>(file)) return false
  const type = isText(file.type) ? file.type : ''
  if (type.includes('image')) return true
  if (type && !type.includes('octet')) return false
  const name = file.name ?? file.fileUri
  return isText(name) && PICTURE_EXTENSIONS.includes(name.split('.').at(-1)?.toLowerCase() ?? '')
}

export function fileIsImage(file: unknown) {
  if (isImageFile(file)) return true
  const { type, mimeType }: AnyFile = isRecord<AnyFile>(file) ? file : {}
  const kind = isText(type) ? type : mimeType
  return isText(kind) && kind.includes('image')
}

/** The id of a file that is given by its id, as an upload's result or as its record. */
export function getFileId(file: unknown) {
  if (isText(file)) return file
  const { fileId, $id } = (isRecord(file) ? file : {}) as { fileId?: unknown; $id?: unknown }
  const id = fileId || $id
  if (!id || !isText(id)) throw new Error('FileDomain.getFileId passed an invalid object!')
  return id
}
