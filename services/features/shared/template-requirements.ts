import { isSame } from '../../data/value'
import {
  addRecord,
  type Branch,
  type Context,
  type Input,
  isBranch,
  isLocked,
  isRecord,
  type Link,
  linkIn,
  linksIn,
  pathTo,
} from '../../model'
import { assertKept } from './kept-alike'

const REQUIREMENTS = ['file-requirements', 'form-requirements']
/** What an asset's requirement has from the template's as long as both live. */
const KEPT_ALIKE = ['name', 'form']
/** What it starts with. Each group follows the template until one of it is changed for the asset. */
const GIVEN = [['minimumFileCount', 'maximumFileCount', 'countIsEnforced'], ['description']]

const forAssets = (collection: string) => `asset-${collection}`
export const copiesOf = ({ store }: Context, parent: Link) =>
  linksIn(store, parent, forAssets(parent.collection))

/** Asks of an asset's task what the template asks of its own. */
function copyRequirement(context: Context, parent: Link, assetTask: Link) {
  const record = context.store.read(pathTo(parent))
  if (!isBranch(record)) return
  const fields = [...KEPT_ALIKE, ...GIVEN.flat()].flatMap((name) =>
    name in record ? [[name, record[name]]] : [],
  )
  addRecord(context, forAssets(parent.collection), {
    ...Object.fromEntries(fields),
    requirement: { ...parent },
    assetTask: { ...assetTask },
  })
}

/** For an asset's task that was just made from the template's. */
export function copyRequirements(context: Context, task: Link, assetTask: Link) {
  for (const collection of REQUIREMENTS)
    for (const parent of linksIn(context.store, task, collection))
      copyRequirement(context, parent, assetTask)
}

/** Gives a requirement of the template to all assets whose task lacks it. */
export function spreadRequirement(context: Context, parent: Link) {
  const { store } = context
  const task = linkIn(store.read(pathTo(parent)), 'task')
  const having = new Set(
    copiesOf(context, parent).map((copy) => linkIn(store.read(pathTo(copy)), 'assetTask')?.id),
  )
  for (const assetTask of task ? linksIn(store, task, 'asset-tasks') : [])
    if (!having.has(assetTask.id)) copyRequirement(context, parent, assetTask)
}

/** Whoever adds a requirement to the template says whether present assets get it too. */
export function followRequirement(context: Context, parent: Link, { templateOptions }: Input) {
  if (isRecord(templateOptions) && templateOptions.addToExisting === true)
    spreadRequirement(context, parent)
}

/** Brings the requirements made from one of the template in line with it. Finished work keeps what it had. */
export function renewCopies(context: Context, parent: Link, before: Branch) {
  const { store } = context
  const record = store.read(pathTo(parent))
  if (!isBranch(record)) return
  const followed = (copy: Link) => {
    const own = store.read(pathTo(copy))
    if (!isBranch(own) || isLocked(context, copy)) return []
    const isAsGiven = (name: string) => isSame(own[name] ?? null, before[name] ?? null)
    return GIVEN.filter((names) => names.every(isAsGiven)).flat()
  }
  store.write(
    copiesOf(context, parent).flatMap((copy) =>
      [...KEPT_ALIKE, ...followed(copy)].map(
        (name) => [`${pathTo(copy)}/${name}`, record[name] ?? null] as const,
      ),
    ),
  )
}

/**
 * When a requirement of the template is deleted, what was handed in for it stays: each asset's then asks
 * for itself. Those without any work go.
 */
export function releaseCopies(context: Context, parent: Link, hasWork: (copy: Link) => boolean) {
  const worked = copiesOf(context, parent).filter(hasWork)
  context.store.write(worked.map((copy) => [`${pathTo(copy)}/requirement`, null]))
}

/** Refuses to change for one asset what all have from the template. */
export const assertAlike = assertKept('requirement', KEPT_ALIKE)
