/*
 * Puts an uploaded file into a file requirement, of a project's task or of an asset's. The last
 * two parts of the upload's folder are the ids of the fulfillment, which is a place in the
 * requirement, and of the file asset that will lie there. `addFile` first finds and checks the
 * upload, then the caller's rights, and writes all records in one transaction. Adding and
 * replacing are one command: what the fulfillment already holds decides between them.
 */
import type { Store } from '../../data/store'
import {
  addRecord,
  type Branch,
  type Command,
  type Context,
  demand,
  demandPermission,
  denied,
  doer,
  type Input,
  invalid,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  may,
  notFound,
  pathTo,
  readId,
  readNewId,
  setFields,
  tell,
} from '../../model'
import { kindOf } from './requirement'

/**
 * 'approved' is left out because `demandAdding` asks for another right then; a status that is
 * neither here nor 'approved' takes no files at all.
 */
const WHILE_OPEN = new Set<unknown>(['pending', 'in_progress', 'submitted', 'rejected'])

/** A finished requirement takes files only from those who may accept them. */
function demandAdding(context: Context, requirement: Link) {
  const { status } = demand(context, requirement, 'read')
  const { prefix } = kindOf(requirement.collection)
  // While work goes on, the right to hand in is enough.
  if (WHILE_OPEN.has(status))
    return demandPermission(context, `${prefix}requirement_submission_edit`, requirement)
  if (status !== 'approved')
    throw denied(
      'This requirement takes no files now.',
      'requirements.files.upload.denied.status.message',
    )
  if (!may(context, `${prefix}requirement_approval_edit`, requirement))
    throw denied('This requirement is approved.', 'requirements.files.upload.approved.message')
}

/** Where the files of a requirement lie in storage. */
export function folderOf(store: Store, requirement: Link) {
  const record = store.read(pathTo(requirement))
  // The empty text means that there is no such requirement; `findUpload` answers it with not
  // found.
  if (!isBranch(record)) return ''
  const { org, prj, ast } = record
  const { task } = kindOf(requirement.collection)
  // Org 'o', project 'p', asset 'a', task 't' and requirement 'r' give 'o/p/ap/t/r' for an asset's
  // task, where 'ap' is the id of the join, and 'o/p/t/r' for a project's.
  const place = [org, prj, ...(task === 'assetTask' ? [`${ast}${prj}`] : [])]
  return [...place, linkIn(record, task)?.id, requirement.id].join('/')
}

/** The caller's own upload; its folder names the place in the requirement that it was made for. */
function findUpload({ store, uid }: Context, requirement: Link, { fileId }: Input) {
  const file = linkTo('file-metadata', readId(fileId))
  const record = store.read(pathTo(file))
  // An unknown file and somebody else's get the same refusal, so the answer doesn't tell which ids
  // exist.
  if (!isBranch(record) || linkIn(record, 'uploadedBy')?.id !== uid) throw denied()
  const parts = String(record.path).split('/')
  // Of 'o/p/t/r/s/f' the slot is 's' and the asset 'f'; what stands before them must be the folder
  // of this very requirement.
  const [slot, asset] = parts.slice(-2).map(readId)
  const folder = folderOf(store, requirement)
  if (!folder) throw notFound()
  if (!slot || !asset || parts.slice(0, -2).join('/') !== folder)
    throw invalid('The file was uploaded for another place.')
  return { file, record, slot, asset }
}

/**
 * The task is kept under another key for each kind. Fulfillments and file assets both get these
 * fields.
 */
const placeOf = (record: Branch, { task }: ReturnType<typeof kindOf>) => ({
  org: record.org,
  [task === 'task' ? 'tsk' : 'aTk']: linkIn(record, task)?.id,
})

/**
 * One more than the highest: after 1, 2 and 4 comes 5, and the first gets 1. Gaps are not filled.
 */
const nextOrder = ({ store }: Context, requirement: Link) =>
  Math.max(
    0,
    ...linksIn(store, requirement, 'files', 'file-fulfillments').map((slot) =>
      Number(store.read(`${pathTo(slot)}/ord`) ?? 0),
    ),
  ) + 1

function addAsset(context: Context, fulfillment: Link, { file, asset, place }: NewFile) {
  addRecord(context, 'file-assets', { file, fulfillment, ...place }, { id: readNewId(asset) })
  const current = linkTo('file-assets', asset)
  // Read back because the new record gets its status while it is added; the fulfillment repeats
  // it.
  const status = context.store.read(`${pathTo(current)}/status`)
  setFields(context, fulfillment, { currentFileAsset: current, status })
}

/** Of all that was sent for one place, as after lost answers, only what lies there is kept. */
function keepOnly({ store, uid }: Context, kept: string | undefined, path: unknown) {
  // Goes through the metadata of all files, and removes the caller's own with this path, except
  // the kept one.
  const files = store.read('file-metadata')
  for (const [id, file] of Object.entries(isBranch(files) ? files : {}))
    if (
      isBranch(file) &&
      file.path === path &&
      id !== kept &&
      linkIn(file, 'uploadedBy')?.id === uid
    )
      store.write([[`file-metadata/${id}`, null]])
}

interface NewFile {
  file: Link
  asset: string
  place: object
}

/** Puts an uploaded file into a requirement. Asked again for the same upload, it changes nothing. */
const addFile =
  (collection: string): Command =>
  (context, input) => {
    const { store } = context
    const requirement = linkTo(collection, readId(input.requirementId))
    const { file, record, slot, asset } = findUpload(context, requirement, input)
    const fulfillment = linkTo('file-fulfillments', slot)
    const present = store.read(`file-assets/${asset}`)
    // This comes before the rights: a repeated request whose first answer was lost must succeed
    // even if the requirement has been closed since. The file that got there first stays.
    if (present !== null) return keepOnly(context, linkIn(present, 'file')?.id, record.path)
    demandAdding(context, requirement)
    const asked = store.read(pathTo(requirement)) as Branch
    const place = placeOf(asked, kindOf(collection))
    const taken = store.read(pathTo(fulfillment))
    // The ids in the folder come from the client, which may know those of others.
    if (taken !== null && linkIn(taken, 'requirement')?.id !== requirement.id) throw denied()
    // Null for a place that is still empty; then a fulfillment is added below instead of a file
    // being archived.
    const former = linkIn(taken, 'currentFileAsset')
    // To replace what was accepted takes it away.
    if (former && store.read(`${pathTo(former)}/status`) === 'approved')
      demand(context, fulfillment, 'delete')
    // The order counts: the fulfillment has to exist before `addAsset` points it to its new file.
    store.transaction(() => {
      setFields(context, file, { attachable: requirement })
      if (former)
        setFields(context, former, { isArchived: true, updatedBy: linkTo('users', context.uid) })
      else
        addRecord(
          context,
          'file-fulfillments',
          { requirement, ord: nextOrder(context, requirement), ...place },
          { id: readNewId(slot) },
        )
      addAsset(context, fulfillment, { file, asset, place })
      keepOnly(context, file.id, record.path)
      // Only the first step is taken here; a rejected requirement stays rejected until its status
      // is changed.
      if (asked.status === 'pending') setFields(context, requirement, { status: 'in_progress' })
      tell(context, {
        type: 'file_upload',
        msg: 'requirements.files.file.upload.message',
        data: { fileName: record.name, uploadedBy: doer(context) },
        feedable: requirement,
      })
    })
  }

export const fileCommands: Record<string, Command> = {
  'requirements/files/add-file': addFile('file-requirements'),
  'requirements/files/replace-file': addFile('file-requirements'),
  'asset-requirements/files/add-file': addFile('asset-file-requirements'),
  'asset-requirements/files/replace-file': addFile('asset-file-requirements'),
}
