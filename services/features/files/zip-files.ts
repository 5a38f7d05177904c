/*
 * Offers the files below a record as one zip, in two steps. `startZip` collects the files that the
 * caller sees and gets a reference for the caller and the request. A requirement is answered with
 * it at once, other records with the key of a job, whose state `prepareZip` writes while it
 * fetches the contents. `zipDoor` later takes the reference, collects the files anew with the
 * rights of the uid it holds, and streams the zip. The list of files is never handed over, so it
 * can differ between the two steps.
 */
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { pushId } from '../../data/push-id'
import {
  type Command,
  type Context,
  type DatabaseNode,
  type Door,
  type Input,
  isBranch,
  isRecord,
  type Link,
  linkTo,
  notFound,
  parseRecord,
  queryOf,
  Reply,
  readId,
} from '../../model'
import { LARGEST_ZIP, writeZip } from '../../storage/zip-file'
import { ensureContent } from './content'
import { filesBelow, nameZip, placeEach, toFileName, type ZippedFile } from './zip-contents'

const JOBS = '_zip-list-progress/tasks'
const ZIPPED = [
  'projects',
  'asset-projects',
  'tasks',
  'asset-tasks',
  'file-requirements',
  'asset-file-requirements',
]

/** How far a zip is, for the one who asked for it. */
export const zipJobs: DatabaseNode = {
  path: `${JOBS}/:key`,
  // A key without a job may be read by whoever is signed in; once there is a job, only by the user
  // stored in it.
  read: ({ store, uid }, { key }) => {
    const job = store.read(`${JOBS}/${key}`)
    return uid !== '' && (!isBranch(job) || job.user === uid)
  },
}

/**
 * The uid goes into each state, because `zipJobs` compares it when the job is read.
 */
const report = ({ store, uid }: Context, key: string, state: object) =>
  store.write([[`${JOBS}/${key}`, { user: uid, ...state }]])

const inProgress = (progress: number) => ({ _state: 'in_progress', progress })

/** Gathers what a zip needs; it is written while it is fetched. */
async function prepareZip(context: Context, key: string, files: ZippedFile[], url: string) {
  const { storage } = context
  try {
    let size = 0
    for (const [index, { id, record }] of files.entries()) {
      await ensureContent(context, id, record)
      size += (await storage.files.sizeOf(id)) ?? 0
      // Three files give 33, 67 and 100. Even at 100 the job is still in progress: the size is
      // checked after the last file.
      report(context, key, inProgress(Math.round(((index + 1) / files.length) * 100)))
    }
    // This ends in the catch below, so the job turns to an error and its address is never told.
    if (size > LARGEST_ZIP) throw new Error(`${size} bytes are too many for one zip.`)
    report(context, key, { _state: 'complete', getUrl: url, headUrl: url })
  } catch (error) {
    console.error('A zip could not be made:', error)
    // The request was answered long ago, so the job is the only place left to tell of a failure.
    report(context, key, { _state: 'error' })
  }
}

const addressOf = (reference: string, name: string) =>
  `/files/?ref=${reference}&downloadas=${encodeURIComponent(name)}`

/** A single requirement's zip is there at once; others take a job that tells how far it is. */
function startZip(context: Context, target: Link, input: Input) {
  const options = parseRecord(input.filterOptions) ?? {}
  const files = filesBelow(context, target, options)
  if (files.length === 0) return new Reply(204)
  // The options travel with the reference, so that `zipDoor` applies the same filter.
  const zipRef = context.storage.zipReference(context.uid, { target, options })
  const fileName = `${nameZip(context, target, options)}.zip`
  if (target.collection.endsWith('requirements')) return { zipRef, filename: fileName }
  const zipKey = pushId()
  const url = `${context.origin}${addressOf(zipRef, fileName)}`
  // Whoever can't be told how far it is, as on a full disk, is refused at once.
  report(context, zipKey, inProgress(0))
  // Not awaited: the answer with the key leaves while the contents are still being fetched. The
  // catch is for a failure to report the error itself.
  prepareZip(context, zipKey, files, url).catch(console.error)
  return new Reply(201, { zipKey, fileName })
}

export const zipRoutes: Record<string, Command> = Object.fromEntries(
  ZIPPED.map((collection): [string, Command] => [
    `GET /${collection}/:id/zip-files`,
    (context, input) => startZip(context, linkTo(collection, readId(input.id)), input),
  ]),
)

/** The zip that a reference names, with what its owner may see now. */
export const zipDoor: Door = async (context, request, response) => {
  const query = queryOf(request)
  const zip = context.storage.zipOf(query.get('ref') ?? '')
  const { target, options } = isRecord(zip?.request) ? zip.request : {}
  if (!zip || !isRecord(target)) throw notFound('There is no such zip.')
  // The rights are those of the uid in the reference, whoever sends this request; `filesBelow`
  // demands them again.
  const caller = { ...context, uid: zip.uid }
  const link = linkTo(String(target.collection), readId(target.id))
  const files = filesBelow(caller, link, isRecord(options) ? options : {})
  const places = placeEach(files)
  const name = encodeURIComponent(toFileName(query.get('downloadas')))
  response.writeHead(200, {
    'Content-Type': 'application/zip',
    'Content-Disposition': `attachment; filename*=UTF-8''${name}`,
    'X-Content-Type-Options': 'nosniff',
    'Access-Control-Allow-Origin': '*',
  })
  if (request.method === 'HEAD') return response.end()
  // A requirement's zip had no job to fetch its contents, so they may first be brought here.
  for (const { id, record } of files) await ensureContent(context, id, record)
  const entries = files.map(({ id, record }, index) => ({
    name: places[index] ?? id,
    path: context.storage.files.pathOf(id),
    date: new Date(Number(record.uploadedOn)),
  }))
  // Whoever stops the download is told nothing more.
  await pipeline(Readable.from(writeZip(entries)), response).catch(() => response.destroy())
}
