import { extname } from 'node:path'
import { cutName, cutToBytes, TURNING } from '../../../src/core-utilities/file-names'
import type { Store } from '../../data/store'
import {
  type Branch,
  type Context,
  demand,
  follow,
  type Input,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  nameOf,
  pathTo,
  readId,
  readLinked,
} from '../../model'

/** A file that goes into a zip. */
export interface ZippedFile {
  id: string
  record: Branch
  /** Its name, without its ending, behind those of its folders. */
  place: string[]
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: no file name may hold one
const UNSAFE = /[\\/:*?"<>|\u0000-\u001f]+/g
/** A sign of two parts that has lost one: no address and no file name can hold it. */
const HALF_A_SIGN = /\p{Surrogate}/gu

const LONGEST = 120
/** Many letters take three bytes, and a device stores 255 for a name with its number and ending. */
const BYTES_A_SIGN = 1.8
const SEPARATOR = ' - '
const ENDING = /\.\w{1,8}$/

const shorten = (name: string, length: number) =>
  cutToBytes(cutName(name, length), length * BYTES_A_SIGN)

/** Names come from members: none may lead out of the folder that the zip is opened in. */
export function toFileName(name: unknown) {
  const clean = String(name ?? '')
    .replace(HALF_A_SIGN, '')
    .replace(TURNING, '')
    .replace(UNSAFE, ' ')
    // Without the look back, each blank of a long row would be tried anew.
    .replace(/^[. ]+|(?<![. ])[. ]+$/g, '')
  const ending = clean.match(ENDING)?.[0] ?? ''
  const base = clean.slice(0, clean.length - ending.length)
  return shorten(base, LONGEST) + ending || 'file'
}

const nameIn = (store: Store, link: Link | null) => link && store.read(`${pathTo(link)}/name`)

/** What the app calls the tasks without a milestone. */
const NO_MILESTONE = 'Misc'

function filesOfRequirement(context: Context, requirement: Link, folders: string[]): ZippedFile[] {
  const { store } = context
  const name = toFileName(nameIn(store, requirement))
  return linksIn(store, requirement, 'files', 'file-fulfillments').flatMap((slot) => {
    const fulfillment = store.read(pathTo(slot))
    const asset = linkIn(fulfillment, 'currentFileAsset')
    const file = asset && linkIn(store.read(pathTo(asset)), 'file')
    const record = file && store.read(pathTo(file))
    if (!isBranch(fulfillment) || !isBranch(record) || record.s3Status !== 'available') return []
    return [{ id: file?.id ?? '', record, place: [...folders, `${name} ${fulfillment.ord}`] }]
  })
}

const isAssetTask = ({ collection }: Link) => collection === 'asset-tasks'

function filesOfTask(context: Context, task: Link, folders?: string[]): ZippedFile[] {
  const record = readLinked(context, task)
  if (!record) return []
  const milestone = nameIn(context.store, linkIn(record, 'milestone')) ?? NO_MILESTONE
  const place = folders ? [...folders, ...[milestone, record.name].map(toFileName)] : []
  const list = isAssetTask(task) ? 'asset-file-requirements' : 'file-requirements'
  return linksIn(context.store, task, list).flatMap((requirement) =>
    filesOfRequirement(context, requirement, place),
  )
}

const TASKS_OF: Record<string, string> = { projects: 'tasks', 'asset-projects': 'asset-tasks' }

/** Of a project's own tasks, or of those for one asset; of one milestone, where one is named. */
function filesOfTasks(context: Context, owner: Link, options: Input, folders: string[] = []) {
  const { useTaskFolders, milestone } = options
  return linksIn(context.store, owner, TASKS_OF[owner.collection] ?? '')
    .filter(
      (task) =>
        milestone === undefined ||
        (linkIn(context.store.read(pathTo(task)), 'milestone')?.id ?? null) === milestone,
    )
    .flatMap((task) => filesOfTask(context, task, useTaskFolders === true ? folders : undefined))
}

/** Each asset has a folder of its own, also where two have one name. */
function filesOfAssets(context: Context, project: Link, options: Input) {
  const assets = linksIn(context.store, project, 'asset-projects')
  const folders = tellApart(assets.map((asset) => toFileName(nameOf(context, asset))))
  return assets.flatMap((asset, at) => filesOfTasks(context, asset, options, [folders[at] ?? '']))
}

/** All files below a record that the caller sees, as the filter of the request says. */
export function filesBelow(context: Context, target: Link, options: Input): ZippedFile[] {
  demand(context, target, 'read')
  if (target.collection.endsWith('requirements')) return filesOfRequirement(context, target, [])
  if (target.collection.endsWith('tasks')) return filesOfTask(context, target)
  const own = filesOfTasks(context, target, options)
  const isWholeProject = target.collection === 'projects' && options.milestone === undefined
  return isWholeProject ? [...own, ...filesOfAssets(context, target, options)] : own
}

/** What a zip holds, from its project down: "Mast strengthening - Scar Top mast - Foundations". */
export function nameZip(context: Context, target: Link, { milestone }: Input) {
  const names: unknown[] = []
  for (let link: Link | null = target; link && link.collection !== 'organizations'; ) {
    // Whoever sees a task need not see its project.
    if (readLinked(context, link)) names.unshift(nameOf(context, link))
    const collection = context.model.collections.get(link.collection)
    const record = context.store.read(pathTo(link))
    link = collection?.partOf ? follow(collection, record, collection.partOf) : null
  }
  if (milestone === null) names.push(NO_MILESTONE)
  else if (milestone !== undefined)
    names.push(nameOf(context, linkTo('milestones', readId(milestone))))
  // Of each as much as there is room for: the last says the most.
  const room = Math.floor(LONGEST / names.length) - SEPARATOR.length
  return names.map((name) => shorten(toFileName(name), room).trim()).join(SEPARATOR)
}

/** The names with their endings, none of them twice, whether or not a device minds capitals. */
export function tellApart(names: string[], endings: string[] = []) {
  const counts = new Map<string, number>()
  return names.map((name, at) => {
    const ending = endings[at] ?? ''
    const first = (name + ending).toLowerCase()
    let count = counts.get(first) ?? 0
    let unique = name + ending
    while (counts.has(unique.toLowerCase())) unique = `${name} (${++count})${ending}`
    counts.set(unique.toLowerCase(), 0).set(first, count)
    return unique
  })
}

/** Where each file lies in the zip. */
export const placeEach = (files: ZippedFile[]) =>
  tellApart(
    files.map(({ place }) => place.join('/')),
    files.map(({ record }) => extname(toFileName(record.name))),
  )
