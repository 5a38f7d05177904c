import { extname } from 'node:path'
import { cutName } from '../../../src/core-utilities/file-names'
import type { Store } from '../../data/store'
import {
  type Branch,
  type Context,
  type Input,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  pathTo,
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
const ENDING = /\.\w{1,8}$/

/** Names come from members: none may lead out of the folder that the zip is opened in. */
export function toFileName(name: unknown) {
  const clean = String(name ?? '')
    .replace(HALF_A_SIGN, '')
    .replace(UNSAFE, ' ')
    // Without the look back, each blank of a long row would be tried anew.
    .replace(/^[. ]+|(?<![. ])[. ]+$/g, '')
  const ending = clean.match(ENDING)?.[0] ?? ''
  const base = clean.slice(0, clean.length - ending.length)
  return cutName(base, LONGEST) + ending || 'file'
}

const nameIn = (store: Store, link: Link | null) => link && store.read(`${pathTo(link)}/name`)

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

function filesOfTask(context: Context, task: Link, hasFolders: boolean): ZippedFile[] {
  const record = readLinked(context, task)
  if (!record) return []
  const milestone = linkIn(record, 'milestone')
  const folders = hasFolders
    ? [nameIn(context.store, milestone) ?? 'Misc', record.name].map(toFileName)
    : []
  const list = isAssetTask(task) ? 'asset-file-requirements' : 'file-requirements'
  return linksIn(context.store, task, list).flatMap((requirement) =>
    filesOfRequirement(context, requirement, folders),
  )
}

const TASKS_OF: Record<string, string> = { projects: 'tasks', 'asset-projects': 'asset-tasks' }

/** All files below a record that the caller sees, as the filter of the request says. */
export function filesBelow(context: Context, target: Link, options: Input): ZippedFile[] {
  const { useTaskFolders, milestone } = options
  const tasks = TASKS_OF[target.collection]
  if (target.collection.endsWith('tasks')) return filesOfTask(context, target, false)
  if (!tasks) return filesOfRequirement(context, target, [])
  return linksIn(context.store, target, tasks)
    .filter(
      (task) =>
        milestone === undefined ||
        (linkIn(context.store.read(pathTo(task)), 'milestone')?.id ?? null) === milestone,
    )
    .flatMap((task) => filesOfTask(context, linkTo(tasks, task.id), useTaskFolders === true))
}

/** Names with their endings, none of them twice. */
export function nameEach(files: ZippedFile[]) {
  const taken = new Map<string, number>()
  return files.map(({ place, record }) => {
    const ending = extname(String(record.name)).replace(UNSAFE, '')
    const name = place.join('/')
    const count = taken.get(name + ending) ?? 0
    taken.set(name + ending, count + 1)
    return count ? `${name} (${count})${ending}` : name + ending
  })
}
