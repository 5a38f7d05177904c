/*
 * Defines the requirements that ask for files, one collection for project tasks and one for asset
 * tasks, on the common base of `buildRequirement`. The wanted numbers are checked when a
 * requirement is saved, and compared with the files present when its work is handed in or
 * accepted. Hooks pass changes on to the copies of a template's requirement.
 */
import { countAccepted } from '../../../src/requirements/file-count'
import {
  type Branch,
  type Collection,
  type Context,
  type Field,
  invalid,
  isBranch,
  linksIn,
  linkTo,
  ServiceError,
} from '../../model'
import {
  assertAlike,
  followRequirement,
  releaseCopies,
  renewCopies,
} from '../shared/template-requirements'
import { buildRequirement, FOR_ASSETS, type Kind, OF_PROJECT } from './requirement'

const FILE_FIELDS: Record<string, Field> = {
  type: { type: 'link', to: 'requirement-types' },
  minimumFileCount: { type: 'number', start: 1 },
  maximumFileCount: { type: 'number', start: 1 },
  countIsEnforced: { type: 'boolean', start: false },
}

/** Work with an enforced number of files is handed in and accepted with that many of them. */
function lackOfFiles({ store }: Context, record: Branch, id: string, collection: string) {
  const figures = store.read(`${collection}-metrics/${id}/data`)
  const count = countAccepted(isBranch(figures) ? figures : undefined)
  // Without a maximum the count is its own limit, so any number is enough at the top. With 2 to 3
  // enforced, 1 and 4 are refused.
  const { countIsEnforced, minimumFileCount = 0, maximumFileCount = count } = record
  if (!countIsEnforced || (count >= Number(minimumFileCount) && count <= Number(maximumFileCount)))
    return null
  return new ServiceError(
    400,
    `There are ${count} files, and ${minimumFileCount} to ${maximumFileCount} are asked for.`,
    'requirements.status.change.error.incomplete.message',
  )
}

function assertCounts({ minimumFileCount, maximumFileCount }: Branch) {
  const [least, most] = [Number(minimumFileCount ?? 0), Number(maximumFileCount ?? 1)]
  // Written as a negation so that NaN is refused too. 0 to 1 passes; 3 to 2 fails, and so does 0
  // to 0, since at least one file must be possible.
  if (!(least >= 0 && most >= Math.max(1, least)))
    throw invalid('As many files are asked for at least as at most, or fewer.')
}

const build = (name: string, kind: Kind): Collection =>
  buildRequirement(name, kind, {
    fields: FILE_FIELDS,
    // The name goes along because the figures lie under the collection's own `-metrics`.
    lack: (context, record, id) => lackOfFiles(context, record, id, name),
    check: (_context, record, before) => {
      assertCounts(record)
      assertAlike(record, before)
    },
    words: { task: 'tasks.child.fileReq.label', assetTask: 'tasks.child.customFileReq.label' },
    afterCreate: (context, id, input) => followRequirement(context, linkTo(name, id), input),
    afterUpdate: (context, id, before) => renewCopies(context, linkTo(name, id), before),
    // `releaseCopies` is told which copies already hold files.
    beforeDelete: (context, id) =>
      releaseCopies(
        context,
        linkTo(name, id),
        (copy) => linksIn(context.store, copy, 'files').length > 0,
      ),
  })

export const fileRequirements = [
  build('file-requirements', OF_PROJECT),
  build('asset-file-requirements', FOR_ASSETS),
]
