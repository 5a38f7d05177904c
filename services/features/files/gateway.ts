/*
 * Leads a file from the request to upload it to the addresses at which it is read. A request makes
 * a pending record and an address for the PUT; the content goes to storage there, not through
 * these commands. The uploader then reports success, which describes the content and makes the
 * file available, or an error, which removes the record. Reading is open only to available files
 * that the caller may see.
 */
import { extname } from 'node:path'
import {
  addRecord,
  type Branch,
  type Command,
  type Context,
  collectionOf,
  denied,
  type Input,
  invalid,
  isMember,
  isRecord,
  linkIn,
  linkTo,
  notFound,
  readId,
  readLinked,
  readText,
  setFields,
  type Value,
} from '../../model'
import { choosePreview } from './choose-preview'
import { describeContent } from './content'

/** The folder of a new file begins with the organization whose it will be. */
function readFolder(context: Context, path: unknown) {
  const parts = readText(path).split('/')
  // Refuses empty parts and parts of dots alone, such as '..' in 'a/../x', so that the first part
  // really is the folder's top and the check of membership below means something.
  if (!parts.every((part) => part !== '' && !/^\.+$/.test(part)))
    throw invalid('A file needs a folder.')
  if (!isMember(context, readId(parts[0]))) throw denied()
  return parts.join('/')
}

/** A file belongs to what its uploader sees. */
function readAttachable(context: Context, input: Input) {
  const link = linkIn({ attachable: (input.attachable ?? null) as Value }, 'attachable')
  // No link is fine and gives a file attached to nothing. A link that the caller cannot read is
  // refused.
  if (link && !readLinked(context, link)) throw denied()
  return link && linkTo(collectionOf(context, link.collection).name, link.id)
}

const requestUpload: Command = (context, input) => {
  const path = readFolder(context, input.path)
  const asked = readText(input.name) || readText(input.filename)
  // Without a type the address is made for none and no header is asked for; only the record then
  // says application/octet-stream.
  const type = isRecord(input.headers) ? readText(input.headers['Content-Type']) : ''
  // The record comes first because the address is made for its id.
  const id = addRecord(context, 'file-metadata', {
    name: asked || 'file',
    path,
    bucket: readText(input.bucket) || 'local',
    firebasePath: readText(input.firebasePath) || null,
    attachable: readAttachable(context, input),
    mimeType: type || 'application/octet-stream',
    md: isRecord(input.metadata) ? input.metadata : null,
    s3Status: 'pending',
    uploadedBy: linkTo('users', context.uid),
    uploadedOn: Date.now(),
  })
  const headers = type ? { 'Content-Type': type } : {}
  const { url } = context.storage.addressOf(context.origin ?? '', { file: id, method: 'PUT', type })
  return { firebaseId: id, name: `${path}/${id}`, url, headers, key: `${id}${extname(asked)}` }
}

/** The caller's own upload, by its id or by the name under which storage has it. */
function findUpload(context: Context, { fileId, name }: Input) {
  // The id wins over the name. Of a name like 'org/p/t/abc' the last part, 'abc', is the id, as
  // requestUpload put it there.
  const id = readId(readText(fileId) || readText(name).split('/').at(-1))
  const file = context.store.read(`file-metadata/${id}`) as Branch | null
  if (!file) throw notFound('There is no such upload.')
  if (linkIn(file, 'uploadedBy')?.id !== context.uid) throw denied()
  return { id, file }
}

/** Told again, it changes nothing. */
const reportSuccess: Command = async (context, input) => {
  const { id, file } = findUpload(context, input)
  if (file.s3Status === 'available') return
  const described = await describeContent(context, id, file)
  // Only null means that storage has nothing. Content that is no picture gives an empty object,
  // which passes. After this error the record is still pending, so the report can be repeated.
  if (!described) throw notFound('Storage has no content for this upload.')
  const link = linkTo('file-metadata', id)
  setFields(context, link, described)
  // Set last, so that a file which counts as available already has its sizes and previews.
  setFields(context, link, { s3Status: 'available' })
}

const reportError: Command = (context, input) => {
  const { id, file } = findUpload(context, input)
  // A late report of an error leaves an available file alone.
  if (file.s3Status === 'pending') context.store.write([[`file-metadata/${id}`, null]])
}

/** An available file that the caller sees. */
function findFile(context: Context, input: Input) {
  const id = readId(input.id)
  const file = readLinked(context, linkTo('file-metadata', id))
  // A file that is missing, out of the caller's sight or still pending gives the same answer.
  if (file?.s3Status !== 'available') throw notFound('There is no such file.')
  return { id, file }
}

const addressOf = (context: Context, file: string, preview?: string) =>
  context.storage.addressOf(context.origin ?? '', { file, method: 'GET', preview })

export const gatewayRoutes: Record<string, Command> = {
  'POST /file-gateway/request-upload': requestUpload,
  'POST /file-gateway/upload-success': reportSuccess,
  'POST /file-gateway/upload-error': reportError,
  'GET /file-gateway/files/:id': (context, input) =>
    addressOf(context, findFile(context, input).id),
  'GET /file-gateway/files/:id/preview': (context, input) => {
    const { id, file } = findFile(context, input)
    const previews = input.type === 'tb' ? file.tb : file.pv
    const preview = readId(input.preview)
    // The name has to be among the previews of this very record, so no address is made for one
    // that was never described.
    if (!isRecord(previews) || !(preview in previews)) throw notFound('There is no such preview.')
    return { url: addressOf(context, id, preview).url }
  },
  /** What lists name as the address of a picture; the size is that of its place on the screen. */
  'GET /files/:id/picture': (context, input) => {
    const { id, file } = findFile(context, input)
    // Where no preview is large enough, or no size is asked, the address is that of the whole
    // file. With a largest side of 900 a width of 900 still gets a preview, one of 1000 does not.
    return { url: addressOf(context, id, choosePreview(file, input)).url }
  },
}
